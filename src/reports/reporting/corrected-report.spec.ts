import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { stubObservers } from '../../core/utility/functions/idle-observers.fixture';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { serializeRequest } from '../../sync/messages/request-body';
import type { QueueEntry } from '../../sync/queue/request-queue-item';
import { ReportingComponent } from './reporting.component';

const template = {
  NR: 1,
  Name: '',
  Type: 1,
  TemplateErrors: '',
  TemplateXml: '<report type="1"><page title=""><field id="Remark"/></page></report>',
  TemplatePellForm: '',
  TemplateDataItems: '[]',
  ModifiedOn: new Date(),
};

it('sends what is corrected of a report that an operation has sent', async () => {
  stubObservers();
  const trial = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
  );
  const rows = ['Report', 'Remark'].map((Name, at) => ({
    Name,
    Value: '',
    ReportIndex: at,
    ParentIndex: 0,
    Type: 1,
  }));
  trial
    .hold('Task', { Nr: 17, Id: 'C-17', ReportTemplateNo: 1 })
    .hold('ReportTemplateData', { ...template, TemplateDataItems: JSON.stringify(rows) })
    .reach({ reportType: 1, sendOnSave: false });
  const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  const screen = TestBed.createComponent(ReportingComponent);
  screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'reporting' });
  const correct = async (value: string) => {
    await screen.whenStable();
    const field = (screen.nativeElement as HTMLElement).querySelector('#Remark ion-input, #Remark')!;
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value }, bubbles: true }));
    await screen.componentInstance.leave();
    return trial.sent.map(({ request }) => serializeRequest(request));
  };
  expect(await correct('Seal')).toEqual([]);
  const item = { ws: 'MobileSendReportData', payload: { CallNr: 17, ReportType: 1 }, localChanges: {} };
  trial.queue.push({ index: 1, item } as unknown as QueueEntry);
  expect(await correct('Pump')).toEqual([expect.stringContaining('<Value>Pump</Value>')]);
});
