import { BackgroundTrackingPluginWeb } from './background-tracking-plugin-web';

describe('BackgroundTrackingPluginWeb', () => {
  const options = {
    distanceFilter: 100,
    intervalInSeconds: 0,
    resourceId: 'R17',
    authorizationType: 'inUse',
    serverURL: 'https://server.example/app',
    headers: { 'x-lang': '10' },
  } as const;
  const send = vi.fn(async (_url: string, _request: RequestInit) => new Response());
  const find = vi.fn<Geolocation['getCurrentPosition']>();
  let tracking: BackgroundTrackingPluginWeb;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('fetch', send.mockClear());
    const position = { coords: { latitude: 48.1, longitude: 11.5 }, timestamp: 0 } as GeolocationPosition;
    find.mockReset().mockImplementation((found) => found(position));
    vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: find } });
    tracking = new BackgroundTrackingPluginWeb();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('sends the position at once, and then every two minutes unless told otherwise, until it is stopped', async () => {
    await tracking.startBackgroundTracking(options);
    const [url, request] = send.mock.lastCall!;
    expect(url).toBe('https://server.example/app/QVS/WS/MobileSetGeolocation');
    expect(request).toMatchObject({ method: 'POST', headers: options.headers });
    expect(request.body).toMatch(/^{"fmExtId":"R17","latitude":48.1,"longitude":11.5,"timestamp":"19[67]/);
    await vi.advanceTimersByTimeAsync(241_000);
    expect(send).toHaveBeenCalledTimes(3);
    await tracking.stopBackgroundTracking();
    await vi.advanceTimersByTimeAsync(241_000);
    expect(send).toHaveBeenCalledTimes(3);
  });

  it('does not begin without a first position', async () => {
    const refusal = { code: 1, message: 'denied' } as GeolocationPositionError;
    find.mockImplementation((_found, fail) => fail?.(refusal));
    await expect(tracking.startBackgroundTracking(options)).rejects.toBe(refusal);
    await vi.advanceTimersByTimeAsync(241_000);
    expect(find).toHaveBeenCalledOnce();
  });
});
