import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MissingFiles } from './missing-files';

const reload = vi.fn();
let isServed = false;

beforeEach(() => {
  vi.useFakeTimers();
  reload.mockClear();
  isServed = false;
  vi.stubGlobal('fetch', async () => ({ ok: isServed }));
  TestBed.configureTestingModule({
    providers: [{ provide: DOCUMENT, useValue: { baseURI: '/', location: { reload } } }],
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it.each([
  ['a new page when the browser has not asked', 'navigate', 5000],
  ['another new page later, as it may miss the file as well', 'reload', 60_000],
])('asks again for a file once there is network, and takes %s', async (_, type, pause) => {
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type } as PerformanceNavigationTiming]);
  const files = TestBed.inject(MissingFiles);
  const load = vi.fn().mockRejectedValue(new TypeError('Importing a module script failed.'));
  const fetchScreen = () => files.fetch('call-list', load).catch(() => {});
  files.askAgain.subscribe(fetchScreen);

  await fetchScreen();
  await vi.advanceTimersByTimeAsync(60_000);
  expect([files.areAwaited(), load.mock.calls.length]).toEqual([true, 1]);
  isServed = true;
  await vi.advanceTimersByTimeAsync(6000);
  expect([files.areAwaited(), load.mock.calls.length, reload.mock.calls.length]).toEqual([true, 2, 0]);
  await vi.advanceTimersByTimeAsync(pause - 2000);
  expect(reload).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(reload).toHaveBeenCalledOnce();
});

it.each([
  ['Failed to fetch dynamically imported module: https://oxel/chunk.js', true],
  ['error loading dynamically imported module: https://oxel/chunk.js', true],
  ["'text/html' is not a valid JavaScript MIME type.", true],
  ['URL.canParse is not a function', false],
])('awaits what is missing, and no other fault: %s', async (text, isAwaited) => {
  const files = TestBed.inject(MissingFiles);
  await expect(files.fetch('call-list', () => Promise.reject(new TypeError(text)))).rejects.toThrow(text);
  expect(files.areAwaited()).toBe(isAwaited);
});
