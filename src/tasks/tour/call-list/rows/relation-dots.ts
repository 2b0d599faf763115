import { EnumTaskRelationType } from '../../../../core/entities/enums/calls/enum-task-relation-type';
import { EnumTaskStatus } from '../../../../core/entities/enums/calls/enum-task-status';
import type { TaskItem } from '../../../../work/day/call-list-item';

/** What a plate for a related call shows, and which call it leads to. */
export interface RelationDot {
  readonly dotText: string;
  readonly dotIcon: string;
  readonly dotBackground: string;
  readonly dotColor: string;
  readonly relatedCallNr: number;
}

const {
  task_relation_type_in_same_tour_after_single,
  task_relation_type_in_same_tour_after,
  task_relation_type_in_same_tour_straight_after,
  task_relation_type_in_same_tour_before,
  task_relation_type_in_same_tour_common_right_before,
  task_relation_type_in_same_tour_right_before,
} = EnumTaskRelationType;

const after: readonly number[] = [
  task_relation_type_in_same_tour_after_single,
  task_relation_type_in_same_tour_after,
  task_relation_type_in_same_tour_straight_after,
];
const before: readonly number[] = [
  task_relation_type_in_same_tour_before,
  task_relation_type_in_same_tour_common_right_before,
  task_relation_type_in_same_tour_right_before,
];

/** @param textOf how the related call is called */
export function mapToRelationDots(
  { relations, status = 0 }: Pick<TaskItem, 'relations' | 'status'>,
  textOf: (callNr: number) => string,
): RelationDot[] {
  return relations.map(({ relationType, relatedCallNr }) => ({
    dotText: status > EnumTaskStatus.task_status_05_arrival ? '' : textOf(relatedCallNr),
    dotIcon: iconOf(relationType),
    dotBackground: 'var(--ion-color-warning-shade)',
    dotColor: '#ffffff',
    relatedCallNr,
  }));
}

/** Up to the call that comes before this one, down to the one that comes after it. */
function iconOf(relationType: number): string {
  if (after.includes(relationType)) return 'arrow-up-outline';
  return before.includes(relationType) ? 'arrow-down-outline' : 'arrow-forward-outline';
}
