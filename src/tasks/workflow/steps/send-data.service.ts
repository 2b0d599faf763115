import { inject, Injectable } from '@angular/core';
import { convertValue } from '../../../core/conversion/convert-value';
import { DataType } from '../../../core/entities/data-type';
import type { LocalChanges } from '../../../core/entities/entity-changes';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { EntityDataService } from '../../../sync/data/entity-data.service';

interface SendDataConfigs {
  readonly entityName?: string;
  readonly entityField?: string;
  /** A text is filled from the records of the process. */
  readonly data?: unknown;
  readonly forceSync?: boolean;
}

/** Fields of these types hold values as the user reads them; all others must be read back from the text. */
const textTypes: readonly DataType[] = [
  DataType.TString,
  DataType.TPhone,
  DataType.TEmail,
  DataType.TURL,
  DataType.TTranslation,
];

const numberTypes: readonly DataType[] = [
  DataType.TInt,
  DataType.TFloat,
  DataType.TCurrency,
  DataType.TDistance,
  DataType.TDuration,
];

/** Writes a value into a field of the record that the process works on. */
@Injectable({ providedIn: 'root' })
export class SendDataService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly entityDefinitions = inject(EntityDefinitionsService);
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const { entityName = '', entityField = '', data, forceSync }: SendDataConfigs = task.configs ?? {};
    const type = this.entityDefinitions.getField(entityName, entityField)?.type ?? DataType.TString;
    const isLost = this.isLost(task, entityName, entityField);
    // A text that can't be filled leaves the field as it is, and the workflow goes on.
    const changes = this.mistakes.orElse(
      () => ({ [entityField]: this.toFieldValue(data, parentGuid, type) }),
      null,
    );
    await this.reportAndFinish(
      task,
      () => changes && !isLost && this.write(entityName, parentGuid, changes, Boolean(forceSync)),
    );
  }

  /** The server would refuse it again and again, and nobody would hear of it. */
  private isLost({ id, parentGuid }: CurrentActivity, entityName: string, entityField: string): boolean {
    const reason = this.entityDefinitions.whyUnknown(entityName, entityField);
    if (!reason) return false;
    const isNew = this.mistakes.tell(`${id}: ${reason}`);
    if (isNew && this.entityData.getChosen({ parentGuid }, entityName)) void this.mistakes.warn();
    return true;
  }

  /** Only texts can be empty: servers refuse an empty text as a number. */
  private toFieldValue(data: unknown, parentGuid: string, type: DataType): unknown {
    const value = convertValue(this.fill(data, parentGuid, type), type);
    return value === '' && !textTypes.includes(type) ? null : value;
  }

  private fill(data: unknown, parentGuid: string, type: DataType): unknown {
    const isText = typeof data === 'string' || Array.isArray(data);
    if (!isText) return data;
    const text = data as WorkflowText;
    return numberTypes.includes(type)
      ? this.interpolation.getTextForNumber(text, { parentGuid })
      : this.interpolation.getTextForData(text, { parentGuid }, textTypes.includes(type));
  }

  private write(
    entityName: string,
    parentGuid: string,
    changes: object,
    immediateWrite: boolean,
  ): LocalChanges | null {
    const record = this.entityData.getChosen({ parentGuid }, entityName);
    const id = record && this.entityDefinitions.getId(entityName, record);
    return id === null ? null : this.entityData.updateAndWrite(entityName, id, changes, { immediateWrite });
  }
}
