import { Injectable } from '@angular/core';
import { createConditionPredicate } from '../../../expressions/conditions/entity-group-rows';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';

interface ComplexConditionConfigs {
  readonly path?: readonly { readonly entityName: string }[] | null;
  readonly mainEntity?: string;
  readonly condition?: ConditionNode;
  /** "exists" asks for one row that satisfies the condition, anything else for all of them. */
  readonly result?: string;
}

/** Tests records that belong to the process together with what is joined to them. */
@Injectable({ providedIn: 'root' })
export class ComplexConditionService extends ServiceTaskBase {
  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const options: ComplexConditionConfigs = configs ?? {};
    const { mainEntity = '', condition, result = 'exists' } = options;
    const path = (options.path ?? []).map(({ entityName }) => entityName);
    const satisfies = createConditionPredicate(condition as ConditionNode);
    const groups = this.store.selectSnapshot(
      selectEntityGroupsInProcessContext(path, mainEntity, parentGuid),
    );
    this.finishTask(guid, { Result: result === 'exists' ? groups.some(satisfies) : groups.every(satisfies) });
  }
}
