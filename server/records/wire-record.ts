import type { EntityName } from '../../src/core/entities/entity-schema';
import type { EntityTypes } from '../../src/core/entities/entity-types';

/** A record as it travels: dates are texts, and a field can be empty. */
export type WireRecord<Name extends EntityName> = {
  readonly [Field in keyof EntityTypes[Name]]: undefined extends EntityTypes[Name][Field]
    ? Wire<EntityTypes[Name][Field]> | null
    : Wire<EntityTypes[Name][Field]>;
};

type Wire<Value> = Value extends Date ? string : Value;
