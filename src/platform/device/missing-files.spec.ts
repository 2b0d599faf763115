import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MissingFiles } from './missing-files';

const reload = vi.fn();
let isServed = false;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => ({ ok: isServed }));
  TestBed.configureTestingModule({
    providers: [{ provide: DOCUMENT, useValue: { baseURI: '/', location: { reload } } }],
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('asks again for a file once there is network, and takes a new page when the browser has not asked', async () => {
  const files = TestBed.inject(MissingFiles);
  const load = vi.fn().mockRejectedValue(new TypeError('no network'));
  const fetchScreen = () => files.fetch('call-list', load).catch(() => {});
  files.askAgain.subscribe(fetchScreen);

  await fetchScreen();
  await vi.advanceTimersByTimeAsync(60_000);
  expect([files.areAwaited(), load.mock.calls.length]).toEqual([true, 1]);
  isServed = true;
  await vi.advanceTimersByTimeAsync(6000);
  expect([files.areAwaited(), load.mock.calls.length, reload.mock.calls.length]).toEqual([true, 2, 0]);
  await vi.advanceTimersByTimeAsync(6000);
  expect(reload).toHaveBeenCalledOnce();
});
