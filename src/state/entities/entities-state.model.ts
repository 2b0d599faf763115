import { StateToken } from '@ngxs/store';
import type { EntitySlice } from '../../core/entities/entity-slice';

/** Entity name to the type's description and records: the 45 of the schema and those the server describes. */
export type EntitiesStateModel = Readonly<Record<string, EntitySlice>>;

export const EntitiesStateToken = new StateToken<EntitiesStateModel>('entities');

export function sliceOf(state: EntitiesStateModel, entityName: string): EntitySlice | null {
  return Object.hasOwn(state, entityName) ? state[entityName] : null;
}
