import type { Customer } from '../../core/entities/entity-types';
import { getCustomerFields } from './list/customer-detail-modal.component';
import { filterCustomers } from './list/customer-list.component';

const customer: Customer = {
  Nr: 1042,
  ID: 'K-7',
  Name: 'Müller',
  Street: 'Am Markt 3',
  Phone: '0599 1',
  PostalCode: '12345',
  City: 'Berlin',
};

it.each([
  ['müller', true],
  ['12345 berlin', true],
  ['K-7 12345', true],
  ['Hamburg', false],
])('finds a customer by %j: %s', (filter, isFound) => {
  expect(filterCustomers(filter, customer)).toBe(isFound);
});

it('tells only what is known, in its order, with dates written out', () => {
  const known = {
    ...customer,
    LastVisit: new Date(2025, 5, 3),
    EntryDate: new Date(0),
    Info: '',
    ContactPerson: 'Ada <b>Krüger</b>',
  };
  const rows = getCustomerFields(known, (date) => `on ${date.getDate()}`);
  expect(rows.map(({ label, value }) => [label.replace('customer_details_', ''), value])).toEqual([
    ['contact_person', 'Ada <b>Krüger</b>'],
    ['phone', '0599 1'],
    ['last_visit', 'on 3'],
  ]);
});
