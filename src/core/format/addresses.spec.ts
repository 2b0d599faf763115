/*
 * Checks that formatAddress drops missing or empty parts together with their separators: an empty
 * ZIP leaves "Hill 1" without a comma.
 */
import { formatAddress } from './addresses';

describe('an address', () => {
  const group = { Street: 'Street', PostalCode: 'ZIP', City: 'City' };

  it.each([
    [{ Street: 'Hill 1', ZIP: '12345', City: 'Berlin' }, 'Hill 1, 12345 Berlin'],
    [{ City: 'Berlin' }, 'Berlin'],
    [{ Street: 'Hill 1', ZIP: '' }, 'Hill 1'],
  ])('leaves out what is missing', (record, text) => {
    expect(formatAddress(record, group)).toBe(text);
  });
});
