import { firstPage } from './first-page';

it.each([
  ['', '', false, '/login'],
  ['/settings', '/root-process', false, '/login'],
  ['', '/root-process', true, '/root-process'],
  ['/login', '/root-process', true, '/root-process'],
  ['/settings', '/root-process', true, '/settings'],
  ['/no-process', '/root-process', true, '/no-process'],
  ['', '/login', true, '/root-process'],
  ['/gallery', '', false, '/gallery'],
])(
  'the address "%s" and the last page "%s", logged in: %s, open "%s"',
  (address, stored, isLoggedIn, page) => {
    expect(firstPage(address, stored, isLoggedIn)).toBe(page);
  },
);
