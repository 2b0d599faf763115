import type { AddressGroup, EntityRecord } from '../../../core/entities/entity-slice';
import { getCoordinates, isPlaced } from '../../../core/format/addresses';

/** The address of a call's customer: only there the name belongs to it. */
const customerAddress = 'CustomerAddress';

/**
 * An address as it stands on an envelope: name, street, postal code with city. What is missing takes no line. Of a place
 * without any of them, such as that of a machine outdoors, there are latitude and longitude.
 */
export function addressText(record: EntityRecord, group: AddressGroup, groupName: string): string {
  const fieldOf = (name: string | undefined) => String((name && record[name]) ?? '');
  const name = groupName === customerAddress ? fieldOf(group.Name ?? 'Name') : '';
  const place = [fieldOf(group.PostalCode), fieldOf(group.City)].filter(Boolean).join(' ');
  return [name, fieldOf(group.Street), place].filter(Boolean).join('\n') || placeText(record, group);
}

function placeText(record: EntityRecord, group: AddressGroup): string {
  const place = getCoordinates(record, group);
  return isPlaced(place) ? `${place.y}, ${place.x}` : '';
}
