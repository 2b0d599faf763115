import { inject, Injectable, Injector } from '@angular/core';
import { LocalizationService } from '../../localisation/localization.service';
import { registerWithFallback } from '../register-with-fallback';
import type { LaunchNavigatorPlugin, NavigateOptions, NavigationApps } from './launch-navigator.plugin';

const LaunchNavigator = registerWithFallback<LaunchNavigatorPlugin>(
  'LaunchNavigator',
  async () => new (await import('./launch-navigator-plugin-web')).LaunchNavigatorPluginWeb(),
);

/** Hands the way to a navigation app. */
@Injectable({ providedIn: 'root' })
export class LaunchNavigatorBridge {
  private readonly injector = inject(Injector);
  private readonly localization = inject(LocalizationService);

  availableApps(): Promise<NavigationApps> {
    return LaunchNavigator.availableApps();
  }

  isAppAvailable(options: { appName: string }): Promise<boolean> {
    return LaunchNavigator.isAppAvailable(options);
  }

  /** The key of the app used. Without one that is on the device the user chooses; the empty text when they don't. */
  async navigate(options: NavigateOptions): Promise<string> {
    const apps = await this.availableApps();
    const named = options.app ?? '';
    const app = Object.hasOwn(apps, named) ? named : await this.chooseApp(apps);
    if (!app) return '';
    const used = await LaunchNavigator.navigate({ ...options, app });
    return typeof used === 'string' ? used : used.value;
  }

  private async chooseApp(apps: NavigationApps): Promise<string> {
    const keys = Object.keys(apps);
    if (keys.length === 1) return keys[0];
    const [{ ActionSheetController }, { close, navigateCircleOutline }] = await Promise.all([
      import('../../overlays/action-sheet-controller'),
      import('./navigation-icons'),
    ]);
    const sheet = await this.injector.get(ActionSheetController).create({
      // What is chosen here stays the choice.
      header: this.localization.translate('settings_page_label_navigation_app'),
      buttons: [
        ...keys.map((app) => ({ text: apps[app], icon: navigateCircleOutline, data: app })),
        { text: this.localization.translate('global_label_button_cancel'), icon: close, role: 'cancel' },
      ],
    });
    await sheet.present();
    return (await sheet.onDidDismiss<string>()).data ?? '';
  }
}
