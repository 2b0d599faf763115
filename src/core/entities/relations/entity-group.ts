import type { EntityRecord, EntitySlice } from '../entity-slice';
import type { EntityTypes } from '../entity-types';

/** One row of a join: the records of different types that belong together, translated. */
export interface EntityGroup
  extends Partial<EntityTypes>, Readonly<Record<string, EntityRecord | undefined>> {}

export type EntitySlices = Readonly<Record<string, EntitySlice | null | undefined>>;
