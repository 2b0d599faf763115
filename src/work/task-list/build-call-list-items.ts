/*
 * Builds the list of a technician's day from the stored records. Tours are chosen first, then
 * calls, breaks, interruptions and absences are made for them, filtered by the workflow's
 * settings, sorted into one order, related to each other and finally opened for work. Each step
 * needs the one before: breaks find their places among the calls, and what is open depends on the
 * finished order.
 */
import type { Interruption, Task, TaskType, TourData } from '../../core/entities/entity-types';
import { sortBy } from '../../core/utility/records/lists';
import { isTruthy } from '../../core/utility/values/type-tests';
import type { CallListItem, TaskItem } from '../day/call-list-item';
import { compareBreaksFirst } from '../day/find-call-list-items';
import { absenceItems, type TitledAbsenceType } from './absence-items';
import { breakItems } from './break-items';
import { callItems } from './call-items';
import { interruptionItems } from './interruption-items';
import { listTours } from './listed-tours';
import { isOpen, openItems } from './open-items';
import { relateItems } from './relate-items';
import type { TaskListConfig } from './task-list-config';

/** All that the list is made of. */
export interface CallListRecords {
  readonly taskMap: Readonly<Record<string, Task>>;
  /** With their texts in the user's language. */
  readonly taskTypeMap: Readonly<Record<string, TaskType>>;
  readonly tours: readonly TourData[];
  readonly interruptions: readonly Interruption[];
  readonly absenceTypes: readonly TitledAbsenceType[];
  readonly activeTour: TourData;
  readonly taskListConfig: TaskListConfig;
  /** The server plans breaks as it plans calls. */
  readonly moduleBreaksAsCalls: boolean;
  readonly translate: (key: string) => string;
  readonly hasUnsentEntries: (callNr: number) => boolean;
}

/** Everything that fills the technician's day, in its order, and open where it may be worked on now. */
export function buildCallListItems(records: CallListRecords): CallListItem[] {
  const { activeTour, taskListConfig: config, moduleBreaksAsCalls: breaksAsCalls } = records;
  const tours = listTours(records.tours, activeTour).filter(
    ({ tour }) => config.showFutureTourCalls || tour.Nr === activeTour.Nr,
  );
  // Still handed on, so that an interruption of another tour on the same day isn't put into a
  // listed one.
  const unlisted = records.tours.filter(({ Nr }) => !tours.some(({ tour }) => tour.Nr === Nr));
  const calls = callItems(Object.values(records.taskMap).filter(isTruthy), records.taskTypeMap, tours);
  // Breaks are placed among all calls of their tour, before any are hidden, so their numbers don't
  // change with the settings.
  const breaks = tours.flatMap((listed) => {
    const ofTour = calls.filter(({ tourIndex }) => tourIndex === listed.tourIndex);
    return breakItems(
      listed,
      ofTour.map(({ data }) => data),
      breaksAsCalls,
    );
  });

  const items: CallListItem[] = [
    ...stillToDo(breaks, config),
    ...nextOnes(stillToDo(calls, config), config),
    ...stillToDo(interruptionItems(records.interruptions, tours, unlisted), config),
    ...absenceItems(tours, records.absenceTypes, records.translate),
  ];
  // A break may have the same number as the call that it precedes; the last criterion settles such
  // ties.
  const sorted = sortBy(items, 'tourIndex', 'sequenceNumber', compareBreaksFirst);
  const related = config.hideCallRelations
    ? sorted.map((item) => ({ ...item, relations: [] }))
    : relateItems(sorted);
  // Works on the items themselves, so it has to come after relations are set, which may copy them.
  openItems(related, { activeTour, config, breaksAsCalls, hasUnsentEntries: records.hasUnsentEntries });
  return related;
}

function stillToDo<Item extends CallListItem>(
  items: readonly Item[],
  { hideCompletedCalls }: TaskListConfig,
): readonly Item[] {
  return hideCompletedCalls ? items.filter(isOpen) : items;
}

/** The calls that are done, and as many from the first open one on as the workflow asks for. */
function nextOnes(calls: readonly TaskItem[], { showNextCalls = 0 }: TaskListConfig): readonly TaskItem[] {
  // Written as a negation so that NaN, too, shows all calls.
  if (!(showNextCalls > 0)) return calls;
  // Number keeps this an addition even for a setting that arrives as text. With no open call, -1
  // becomes 0 and the first calls are shown.
  return calls.slice(0, Math.max(calls.findIndex(isOpen), 0) + Number(showNextCalls));
}
