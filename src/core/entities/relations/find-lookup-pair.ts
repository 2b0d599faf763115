import { isCustomEntityName } from '../entity-schema';
import type { LookupField } from '../entity-slice';
import type { EntitySlices } from './entity-group';

/** The two fields whose values are equal in records that belong together; both empty for unrelated types. */
export interface LookupPair {
  readonly targetLookupProp: string;
  readonly sourceLookupProp: string;
}

/** What the server describes of an object names it by this field, though no description says so. */
const objectOfCustomEntity: NamedLookup = ['ObjectGUID', { entity: 'Object', lookupProp: 'GUID' }];

/** How the records of the later type of a path hang on those of the earlier one. */
export function findLookupPair(slices: EntitySlices, earlier: string, later: string): LookupPair {
  const [fromLater] = lookups(slices, later, earlier);
  if (fromLater) return { targetLookupProp: fromLater[0], sourceLookupProp: fromLater[1].lookupProp };
  const [fromEarlier] = lookups(slices, earlier, later);
  if (fromEarlier) return { targetLookupProp: fromEarlier[1].lookupProp, sourceLookupProp: fromEarlier[0] };
  return { targetLookupProp: '', sourceLookupProp: '' };
}

/** The field by which a record names one of another type, with the field of that one that has the same value. */
export function findReference(
  slices: EntitySlices,
  holder: string,
  target: string,
): { readonly field: string; readonly lookupProp: string } | null {
  const [reference] = lookups(slices, holder, target);
  return reference ? { field: reference[0], lookupProp: reference[1].lookupProp } : null;
}

type NamedLookup = readonly [field: string, lookup: LookupField];

function lookups(slices: EntitySlices, holder: string, target: string): NamedLookup[] {
  const described = Object.entries(slices[holder]?.lookupFields ?? {}).filter(
    ([, { entity }]) => entity === target,
  );
  return target === 'Object' && isCustomEntityName(holder) ? [objectOfCustomEntity, ...described] : described;
}
