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

  /**
   * The key of the app used. Without one that is on the device, or where only a tap can open it, the user chooses; the empty
   * text when they don't.
   */
  async navigate(options: NavigateOptions): Promise<string> {
    const apps = await this.availableApps();
    const keys = Object.keys(apps);
    const app = keys.find((key) => key === options.app) ?? (keys.length === 1 ? keys[0] : undefined);
    return (app && (await this.launch({ ...options, app }))) || this.letUserChoose(apps, options);
  }

  private async launch(options: NavigateOptions): Promise<string> {
    const used = await LaunchNavigator.navigate(options);
    return typeof used === 'string' ? used : used.value;
  }

  private async letUserChoose(apps: NavigationApps, options: NavigateOptions): Promise<string> {
    const [{ ActionSheetController }, { close, navigateCircleOutline }] = await Promise.all([
      import('../../overlays/action-sheet-controller'),
      import('./navigation-icons'),
    ]);
    let opening: Promise<string> | undefined;
    const sheet = await this.injector.get(ActionSheetController).create({
      // What is chosen here stays the choice.
      header: this.localization.translate('settings_page_label_navigation_app'),
      buttons: [
        ...Object.entries(apps).map(([app, text]) => ({
          text,
          icon: navigateCircleOutline,
          data: app,
          handler: () => void (opening = this.launch({ ...options, app })),
        })),
        { text: this.localization.translate('global_label_button_cancel'), icon: close, role: 'cancel' },
      ],
    });
    await sheet.present();
    const { data = '' } = await sheet.onDidDismiss<string>();
    await opening;
    return data;
  }
}
