import { inject, Injectable, Injector } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { LaunchNavigatorPlugin, NavigateOptions, NavigationApps } from './launch-navigator.plugin';

const LaunchNavigator = registerPlugin<LaunchNavigatorPlugin>('LaunchNavigator', {
  web: async () => new (await import('./launch-navigator-plugin-web')).LaunchNavigatorPluginWeb(),
});

/** Hands the way to a navigation app. */
@Injectable({ providedIn: 'root' })
export class LaunchNavigatorBridge {
  private readonly injector = inject(Injector);

  availableApps(): Promise<NavigationApps> {
    return LaunchNavigator.availableApps();
  }

  isAppAvailable(options: { appName: string }): Promise<boolean> {
    return LaunchNavigator.isAppAvailable(options);
  }

  /** The key of the app used. Of several apps the user chooses one; the empty text when they don't. */
  async navigate(options: NavigateOptions): Promise<string> {
    const apps = await this.availableApps();
    const app = options.app || (await this.chooseApp(apps));
    if (!app) return '';
    const used = await LaunchNavigator.navigate({ ...options, app });
    return typeof used === 'string' ? used : used.value;
  }

  private async chooseApp(apps: NavigationApps): Promise<string> {
    const keys = Object.keys(apps);
    if (keys.length === 1) return keys[0];
    const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
    const sheet = await this.injector.get(ActionSheetController).create({
      header: 'Select an option to perform',
      buttons: keys.map((app) => ({ text: apps[app], data: app })),
    });
    await sheet.present();
    return (await sheet.onDidDismiss<string>()).data ?? '';
  }
}
