/*
 * Reads and checks the body of a synchronisation request, and unfolds the id lists it contains.
 * readSyncRequest tests the outer record first and then each entity's record, using tables that
 * map a member's name to its check. Faults are thrown as FormatError with the path of the member.
 * The id texts are checked only as texts at that stage; their runs of numbers are examined when
 * readIds is called.
 */
import type { EntityId, EntityRecord } from '../../src/core/entities/entity-slice';
import { FormatError } from './format-error';
import { isDateTimeText, isRecord, parseJson } from './json-values';

export const syncContexts = ['Default', 'CallPool', 'CustomerBase', 'CustomerList'] as const;
export type SyncContext = (typeof syncContexts)[number];

/** What a device says of the records it holds, per entity type, to learn what has changed. */
export interface SyncRequest {
  readonly ResourceId: string;
  readonly Entities: Readonly<Record<string, SyncEntityRequest>>;
  readonly SyncContext: SyncContext;
}

export interface SyncEntityRequest {
  /** The ids held: "5-7,9" for numbers, "A7,B2" for texts. */
  readonly Local: string;
  /** The newest modification time received. */
  readonly Modified: string;
  readonly Filter?: { readonly TaskIds?: string; readonly ObjectNos?: string };
  /** Record id to the fields changed on the device. */
  readonly Changes?: Readonly<Record<string, EntityRecord>>;
  /** Asks for the description of a server-defined type. */
  readonly types?: true;
}

/**
 * Checks only answer yes or no; checkMembers turns a no into an error that shows the value.
 */
type Check = (value: unknown) => boolean;

const isText: Check = (value) => typeof value === 'string';
const isRecords: Check = (value) => isRecord(value) && Object.values(value).every(isRecord);

/**
 * The keys serve twice: as the names that are allowed and, in readSyncRequest, as the names that
 * are required. A member added here therefore becomes mandatory for each request.
 */
const bodyMembers: Readonly<Record<string, Check>> = {
  ResourceId: isText,
  Entities: isRecords,
  LocalTime: isDateTimeText,
  PushRegId: isText,
  AppId: isText,
  AppVersion: isText,
  SyncContext: (value) => syncContexts.includes(value as SyncContext),
};

/**
 * Only the names in "always" are required of an entity; the other members may be left out, but
 * have to pass their check when present.
 */
const entityMembers: Readonly<Record<string, Check>> = {
  Local: isText,
  Modified: isDateTimeText,
  Filter: (value) => isRecord(value) && Object.values(value).every(isText),
  Changes: isRecords,
  // A flag that is either true or absent: false is refused.
  types: (value) => value === true,
};

const always = ['Local', 'Modified'];

export function readSyncRequest(body: string): SyncRequest {
  const request = parseJson(body, 'MobileData');
  checkMembers(request, bodyMembers, Object.keys(bodyMembers), 'MobileData');
  const { Entities } = request as unknown as SyncRequest;
  // Entities is known to be a record of records by now, so its values can be checked one by one.
  for (const [name, entity] of Object.entries(Entities)) {
    checkMembers(entity, entityMembers, always, `MobileData/Entities/${name}`);
  }
  return request as unknown as SyncRequest;
}

/** The ids that a text of `Local` or of a filter names. */
export function readIds(text: string, areNumbers: boolean, place: string): ReadonlySet<EntityId> {
  // Splitting an empty text would give one empty piece, which is no id; an empty text has to mean
  // an empty set.
  const pieces = text ? text.split(',') : [];
  return new Set<EntityId>(areNumbers ? pieces.flatMap((piece) => readRange(piece, place)) : pieces);
}

/**
 * "5-7" gives 5, 6 and 7. For "9" the end defaults to the start, so the length is 1. A piece that
 * does not match leaves both undefined and the length NaN; the condition is written as a negation
 * because NaN fails every comparison and is thus refused too. "7-5" has length -1 and is refused
 * as well. The upper limit keeps a short text from asking for a huge array, but it holds for each
 * piece, not for the whole list.
 */
function readRange(piece: string, place: string): number[] {
  const [, first, last = first] = /^(\d+)(?:-(\d+))?$/.exec(piece) ?? [];
  const length = Number(last) - Number(first) + 1;
  if (!(length > 0 && length <= 1_000_000)) throw new FormatError(place, `"${piece}" is no run of ids`);
  return Array.from({ length }, (_, at) => Number(first) + at);
}

function checkMembers(
  value: unknown,
  checks: Readonly<Record<string, Check>>,
  required: readonly string[],
  place: string,
): asserts value is Record<string, unknown> {
  if (!isRecord(value)) throw new FormatError(place, 'is no record');
  for (const name of required) {
    if (!Object.hasOwn(value, name)) throw new FormatError(place, `lacks ${name}`);
  }
  for (const [name, member] of Object.entries(value)) {
    // Must come before the check is called, as an unknown name has no check to call.
    if (!Object.hasOwn(checks, name))
      throw new FormatError(`${place}/${name}`, 'is no member of this record');
    if (!checks[name](member))
      throw new FormatError(`${place}/${name}`, `cannot be ${JSON.stringify(member)}`);
  }
}
