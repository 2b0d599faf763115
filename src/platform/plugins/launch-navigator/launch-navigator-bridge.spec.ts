import { TestBed } from '@angular/core/testing';
import type { ActionSheetButton, ActionSheetOptions } from '@ionic/angular';
import { ActionSheetController } from '../../overlays/action-sheet-controller';
import { LocalizationService } from '../../localisation/localization.service';
import { LaunchNavigatorBridge } from './launch-navigator-bridge';
import { LaunchNavigatorPluginWeb } from './launch-navigator-plugin-web';

describe('LaunchNavigatorBridge', () => {
  const to = { destinationLat: 48.1, destinationLon: 11.5 };
  const opened = vi.fn();
  let sheet: ActionSheetOptions | undefined;
  let chosen: string | undefined;
  let bridge: LaunchNavigatorBridge;

  beforeEach(() => {
    sheet = chosen = undefined;
    opened.mockReset().mockReturnValue(window);
    vi.stubGlobal('open', opened);
    const create = async (options: ActionSheetOptions) => {
      sheet = options;
      const button = (options.buttons as ActionSheetButton[]).find(({ text }) => text === chosen);
      const onDidDismiss = async () => {
        button?.handler?.();
        return { data: button?.data };
      };
      return { present: async () => undefined, onDidDismiss };
    };
    const localization = { translate: (key: string) => key };
    TestBed.configureTestingModule({
      providers: [
        { provide: ActionSheetController, useValue: { create } },
        { provide: LocalizationService, useValue: localization },
      ],
    });
    bridge = TestBed.inject(LaunchNavigatorBridge);
  });

  afterEach(() => {
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('goes straight to the app that is named, or to the only one', async () => {
    expect(await bridge.navigate({ ...to, app: 'bing_maps' })).toBe('bing_maps');
    vi.spyOn(LaunchNavigatorPluginWeb.prototype, 'availableApps').mockResolvedValue({
      google_maps: 'Google',
    });
    expect(await bridge.navigate(to)).toBe('google_maps');
    expect(sheet).toBeUndefined();
    expect(opened).toHaveBeenCalledTimes(2);
  });

  it('lets the user choose between several, also when the one named is no longer there', async () => {
    chosen = 'Google Maps';
    expect(await bridge.navigate({ ...to, app: 'removed_maps' })).toBe('google_maps');
    const texts = sheet?.buttons.map((button) => (typeof button === 'string' ? button : button.text));
    expect(texts).toEqual(['Google Maps', 'Bing Maps', 'global_label_button_cancel']);
    chosen = undefined;
    expect(await bridge.navigate(to)).toBe('');
    expect(opened).toHaveBeenCalledOnce();
  });

  it('asks for a tap where the browser opens no page without one', async () => {
    opened.mockReturnValue(null);
    expect(await bridge.navigate({ ...to, app: 'google_maps' })).toBe('');
    chosen = 'Bing Maps';
    expect(await bridge.navigate({ ...to, app: 'google_maps' })).toBe('bing_maps');
    expect(opened.mock.calls.map(([url]) => new URL(url).host)).toEqual([
      'www.google.com',
      'www.google.com',
      'www.bing.com',
    ]);
  });
});
