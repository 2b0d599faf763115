/*
 * Checks isMeasured against units that can be divided and units counted in pieces.
 */
import { isMeasured } from './units';

it('tells what is measured from what is counted', () => {
  const measured = [
    'm',
    'M',
    'mm',
    'm²',
    'm3',
    'l',
    'ml',
    'Ltr.',
    'kg',
    'Kilo',
    'Meter',
    'metros',
    'mètre',
    'lfd. m',
    't',
    'кг',
  ];
  const counted = ['', 'pc', 'pcs.', 'Stk', 'can', 'box', 'roll', 'Set', 'Paar', 'шт', 'mag', 'km/h'];
  // filter keeps the order, so one wrong unit in either list fails the comparison.
  expect([...measured, ...counted].filter(isMeasured)).toEqual(measured);
});
