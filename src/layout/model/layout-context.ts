import type { FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import type { FieldsetConfig, LayoutGrid, SectionConfig } from './layout-template';

/**
 * What an element knows of the place it stands in. The screen gives the first part; layout, section and fieldset each
 * hand it on with what they add.
 */
export interface LayoutContext extends EntitySelectorContext {
  /** Everything can be looked at only. */
  readonly readonly?: boolean;
  /** What finishes the task is locked. */
  readonly disableFinishTask?: boolean;
  readonly activityGuid?: string;
  readonly activityName?: string;
  /** Given by the reporting screen alone. */
  readonly activityImpl?: string;
  readonly grid?: LayoutGrid;

  /** In the form of a list's entry: what expressions may look at in the form that the list belongs to. */
  readonly formAround?: () => FormEvaluationContext;
  /** There too: the entry and its list, by which what was typed is found again. */
  readonly entry?: string;
  /** Counts what the layout has drawn anew: another activity, record or template has elements of its own. */
  readonly drawing?: number;
  /** The id of the button whose press is being carried out. */
  readonly pressedButton?: string;
  readonly sectionConfig?: SectionConfig;
  readonly sectionType?: string;
  readonly fieldsetConfig?: FieldsetConfig;
  readonly fieldsetType?: string;
}

/** What decides which records and texts the elements of a layout speak of. */
export function placeOf(context: LayoutContext): string {
  const { activityGuid, parentGuid, selectedEntityName, selectedEntityId, entry } = context;
  return nameOfPlace([activityGuid, parentGuid, selectedEntityName, selectedEntityId], entry);
}

export function nameOfPlace(parts: readonly unknown[], entry: string | undefined): string {
  return JSON.stringify(entry === undefined ? parts : [...parts, entry]);
}

/** The way back from `placeOf`. */
export function contextOfPlace(place: string): LayoutContext {
  const [activityGuid, parentGuid, selectedEntityName, selectedEntityId, entry] = JSON.parse(place);
  return { activityGuid, parentGuid, selectedEntityName, selectedEntityId, entry };
}
