/*
 * Turns the calls of the listed tours into items, tour by tour and by their place within each.
 * Carried calls are set apart first and appear only as children of their carrier, so one whose
 * carrier isn't listed doesn't appear.
 */
import type { Task, TaskType } from '../../core/entities/entity-types';
import { groupBy, sortBy } from '../../core/utility/records/lists';
import { type TaskItem, toTaskItem } from '../day/call-list-item';
import type { ListedTour } from './listed-tours';

/** The calls of the tours in the order of the work, each with the calls that it carries. */
export function callItems(
  tasks: readonly Task[],
  taskTypes: Readonly<Record<string, TaskType>>,
  tours: readonly ListedTour[],
): TaskItem[] {
  const carried = groupBy(tasks.filter(isCarried), ({ CarrierTaskNr }) => CarrierTaskNr);
  const callsOfTours = groupBy(
    tasks.filter((task) => !isCarried(task)),
    ({ TourNr }) => TourNr,
  );
  return tours.flatMap(({ tour, tourIndex }) =>
    sortBy(callsOfTours.get(tour.Nr) ?? [], 'TourSequence').map((task) => {
      // Children keep the order of the given tasks. A call becomes a container only through them,
      // whatever its own type says.
      const children = carried.get(task.Nr);
      const taskType = taskTypes[task.TaskType ?? ''];
      if (!children) return toTaskItem(task, { tourIndex }, taskType);
      return {
        ...toTaskItem(task, { Type: 'container', tourIndex }, taskType),
        children: children.map((child) => toTaskItem(child, { Type: 'containerChild', tourIndex })),
      };
    }),
  );
}

function isCarried({ CarrierTaskNr = 0 }: Task): boolean {
  return CarrierTaskNr > 0;
}
