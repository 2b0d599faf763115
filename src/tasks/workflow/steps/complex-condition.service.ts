import { inject, Injectable } from '@angular/core';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { createConditionPredicate } from '../../../expressions/conditions/entity-group-rows';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { AddedFilesService } from './added-files.service';

interface ComplexConditionConfigs {
  readonly path?: readonly { readonly entityName: string }[];
  readonly mainEntity?: string;
  readonly condition?: ConditionNode;
  /** "exists" asks for one row that satisfies the condition, anything else for all of them. */
  readonly result?: string;
}

/** Tests records that belong to the process together with what is joined to them. */
@Injectable({ providedIn: 'root' })
export class ComplexConditionService extends ServiceTaskBase {
  private readonly addedFiles = inject(AddedFilesService);

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const options: ComplexConditionConfigs = configs ?? {};
    const { mainEntity = '', condition, result = 'exists' } = options;
    const path = (options.path ?? []).map(({ entityName }) => entityName);
    const satisfies = createConditionPredicate(condition as ConditionNode);
    const groups = [
      ...this.join(path, mainEntity, parentGuid),
      ...(mainEntity === 'Attachments' ? await this.joinAddedFiles(path, parentGuid) : []),
    ];
    this.finishTask(guid, { Result: result === 'exists' ? groups.some(satisfies) : groups.every(satisfies) });
  }

  private join(path: readonly string[], mainEntity: string, parentGuid: string): readonly EntityGroup[] {
    return this.store.selectSnapshot(selectEntityGroupsInProcessContext(path, mainEntity, parentGuid));
  }

  /** A photo counts from the moment it is taken: without network the server lists it hours later. */
  private async joinAddedFiles(path: readonly string[], parentGuid: string): Promise<readonly EntityGroup[]> {
    const calls = this.join(path.slice(0, path.indexOf('Attachments')), 'Task', parentGuid);
    const joined = calls.map(async (group) => {
      const files = group.Task ? await this.addedFiles.find(group.Task.Nr) : [];
      return files.map((Attachments) => ({ ...group, Attachments }));
    });
    return (await Promise.all(joined)).flat();
  }
}
