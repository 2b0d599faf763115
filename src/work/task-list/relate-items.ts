import { EnumTaskRelationType } from '../../core/entities/enums/calls/enum-task-relation-type';
import {
  type CallListItem,
  isContainerItem,
  isTaskItem,
  type TaskItem,
  type TourItemRelation,
} from '../day/call-list-item';

const {
  task_relation_type_in_same_tour_after: after,
  task_relation_type_in_same_tour_straight_after: straightAfter,
  task_relation_type_in_same_tour_after_single: afterSingle,
  task_relation_type_in_same_tour_before: before,
} = EnumTaskRelationType;

/** Of two related calls only one names the other: the other gets the relation as seen from its side. */
export function relateItems(items: readonly CallListItem[]): CallListItem[] {
  const pointing = items.filter(isCall).filter(({ data }) => data.RelationNr);
  return items.map((item) => {
    if (!isCall(item) || item.relations.length > 0) return item;
    const toThisCall = pointing.filter(({ data }) => data.RelationNr === item.data.Nr);
    return { ...item, relations: toThisCall.map(asSeenFromOtherSide) };
  });
}

function isCall(item: CallListItem): item is TaskItem {
  return isTaskItem(item) || isContainerItem(item);
}

function asSeenFromOtherSide({ data: call }: TaskItem): TourItemRelation {
  const comesLater = [after, straightAfter, afterSingle].includes(Number(call.RelationType));
  return { relationType: comesLater ? before : after, relatedCallNr: call.Nr, isMainRelationCall: true };
}
