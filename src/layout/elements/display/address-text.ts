import type { AddressGroup, EntityRecord } from '../../../core/entities/entity-slice';

/** The address of a call's customer: only there the name belongs to it. */
const customerAddress = 'CustomerAddress';

/** An address as it stands on an envelope: name, street, postal code with city. What is missing takes no line. */
export function addressText(record: EntityRecord, group: AddressGroup, groupName: string): string {
  const fieldOf = (name: string | undefined) => String((name && record[name]) ?? '');
  const name = groupName === customerAddress ? fieldOf(group.Name ?? 'Name') : '';
  const place = [fieldOf(group.PostalCode), fieldOf(group.City)].filter(Boolean).join(' ');
  return [name, fieldOf(group.Street), place].filter(Boolean).join('\n');
}
