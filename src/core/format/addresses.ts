import type { AddressGroup, AddressRole, EntityRecord } from '../entities/entity-slice';

/** Coordinates come as whole numbers of this part of a degree. */
const partsOfDegree = 100_000;

/** "Main Street 5, 12345 Berlin"; what the record lacks is left out. */
export function formatAddress(record: EntityRecord, group: AddressGroup): string {
  return formatParts(record, group, ['PostalCode', 'City']);
}

/** "Main Street 5, Berlin 12345" */
export function formatAddressCityFirst(record: EntityRecord, group: AddressGroup): string {
  return formatParts(record, group, ['City', 'PostalCode']);
}

interface Coordinates {
  /** The longitude. */
  readonly x: number;
  /** The latitude. */
  readonly y: number;
}

export function getCoordinates(record: EntityRecord, group: AddressGroup): Coordinates {
  return {
    x: Number(fieldOf(record, group, 'X')) / partsOfDegree,
    y: Number(fieldOf(record, group, 'Y')) / partsOfDegree,
  };
}

/** The server writes a place that it could not find as zeros. */
export function isPlaced({ x, y }: Coordinates): boolean {
  return Boolean(x && y);
}

function formatParts(record: EntityRecord, group: AddressGroup, placeRoles: readonly AddressRole[]): string {
  const place = placeRoles.map((role) => fieldOf(record, group, role)).filter(Boolean);
  return [fieldOf(record, group, 'Street'), place.join(' ')].filter(Boolean).join(', ');
}

function fieldOf(record: EntityRecord, group: AddressGroup, role: AddressRole): unknown {
  return record[group[role] ?? ''];
}
