import { inject, Injectable } from '@angular/core';
import type { ReportTemplateData } from '../../core/entities/entity-types';
import type { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { isValidDate } from '../../core/dates/date-tests';
import { isNumeric } from '../../core/utility/values/numbers';
import { isString } from '../../core/utility/values/type-tests';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { ActiveResourceService } from '../../sync/resource/active-resource.service';
import { ReportDataService } from '../data/report-data.service';
import { ExpressionParserService } from '../expressions/expression-parser.service';
import { PellFormInterpreter } from '../interpreter/pell-form-interpreter';
import { chooseTemplate } from './choose-template';
import { type ConvertedReport, noReport } from './converted-report';
import { readTemplate } from './read-template';
import { layoutOf } from './report-layout';
import { readTemplateDataItems, type TemplateDataItem } from './template-data-item';

/** Finds the report that the office has designed for a call, and makes a screen of it. */
@Injectable({ providedIn: 'root' })
export class ReportTemplateConverter {
  private readonly entityData = inject(EntityDataService);
  private readonly reportData = inject(ReportDataService);
  private readonly activeResource = inject(ActiveResourceService);
  private readonly localization = inject(LocalizationService);
  private readonly expressionParser = inject(ExpressionParserService);
  private readonly logFile = inject(FileLogService);

  /**
   * The message of an error is a translation key that tells the technician what is missing.
   *
   * @param isOpen the technician fills the report in, be it that its call is done
   */
  convertReport(
    type: EnumReportType,
    context: EntitySelectorContext,
    isOpen = false,
  ): ConvertedReport | Error {
    const template = this.getReportTemplateData(type, context, isOpen);
    if (template instanceof Error) return template;
    if (!isComplete(template)) return noReport;
    const rows = readTemplateDataItems(template.TemplateDataItems ?? '');
    if (!rows)
      return this.fail(
        'reporting_no_report_template_message',
        'error: unexpected error occurred while getting report template data',
      );
    try {
      return this.toReport(type, context, template, rows);
    } catch (error) {
      // Whatever is wrong with a template, the call goes on without its report.
      this.logFile.writeLogError(error, 'An error occurred while converting the form');
      return new Error('reporting_no_report_template_message');
    }
  }

  private toReport(
    type: EnumReportType,
    context: EntitySelectorContext,
    template: ReportTemplateData,
    rows: readonly TemplateDataItem[],
  ): ConvertedReport | Error {
    const form = readTemplate(template, rows, this.localization.getLanguage());
    if (!form) return new Error('reporting_no_report_template_message');
    const { pellForm } = form;
    const parser = this.expressionParser.getParser(context, pellForm.definitions);
    const complain = (message: string) => this.logFile.writeLogMessage(message);
    const interpreter = new PellFormInterpreter(type, parser, pellForm, complain);
    return { ...form, layout: layoutOf(interpreter.createFieldSets()), reportTemplateDataItem: rows };
  }

  private getReportTemplateData(
    type: EnumReportType,
    context: EntitySelectorContext,
    isOpen: boolean,
  ): ReportTemplateData | Error {
    const call = this.entityData.getActive(context, 'Task');
    if (!call) return this.fail('reporting_no_active_task_message', 'error: no active task found');
    return chooseTemplate({
      type,
      call,
      isOwn: isOpen || this.reportData.isFilledInHere(call.Nr, type),
      engineerNr: this.activeResource.getActiveResourceNr(),
      templates: this.entityData.getAllEntityItems('ReportTemplateData'),
      mappings: this.entityData.getAllEntityItems('ReportMapping'),
      reports: this.entityData.getAllEntityItems('Report'),
    });
  }

  private fail(key: string, logLine: string): Error {
    this.logFile.writeLogError(logLine);
    return new Error(key);
  }
}

function isComplete(template: ReportTemplateData): boolean {
  const { NR, Type, ModifiedOn, Name, TemplateDataItems, TemplateXml, TemplatePellForm, TemplateErrors } =
    template;
  return (
    [NR, Type].every((value) => value !== undefined && isNumeric(value)) &&
    [Name, TemplateDataItems, TemplateXml, TemplatePellForm, TemplateErrors].every(isString) &&
    isValidDate(ModifiedOn)
  );
}
