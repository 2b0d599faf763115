import type { Customer } from '../../../core/entities/entity-types';

/** "38999 Lindhofen". */
export function cityLine({ PostalCode, City }: Customer): string {
  return [PostalCode, City].filter(Boolean).join(' ');
}

/** "Am Markt 3, 38999 Lindhofen". */
export function customerAddress(customer: Customer): string {
  return [customer.Street, cityLine(customer)].filter(Boolean).join(', ');
}
