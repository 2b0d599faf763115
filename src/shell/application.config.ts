import {
  type ApplicationConfig,
  inject,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  provideRouter,
  RouteReuseStrategy,
  withDisabledInitialNavigation,
  withHashLocation,
} from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { reportMissingCatalogue } from '../platform/localisation/asset-translation-loader';
import { provideLocalization } from '../platform/localisation/localization.providers';
import { DeviceActionsBridge } from '../platform/plugins/device-actions/device-actions-bridge';
import { inOwnPiece } from '../platform/timers/in-own-piece';
import { FileLogService } from '../storage/log/file-log.service';
import { NativeLogSource } from '../storage/log/native-log-source';
import { routes } from './pages/routes';
import { addAuthHeaders } from './start/add-auth-headers';
import { prepareStart } from './start/prepare-start';
import { provideKit } from './start/provide-kit';
import { provideStateStores } from './start/state-stores';
import { leftToWorkplace } from './workplace/left-to-workplace';

/** What the first page needs; everything else comes with the workplace. */
export const applicationConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideZonelessChangeDetection(),
    provideStateStores(),
    provideKit(),
    // The first page is chosen by `PageFollower`.
    provideRouter(routes, withHashLocation(), withDisabledInitialNavigation()),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideHttpClient(withInterceptors([addAuthHeaders])),
    provideLocalization(),
    provideAppInitializer(() => inOwnPiece(prepareStart)),
    {
      provide: NativeLogSource,
      useFactory: () => (Capacitor.isNativePlatform() ? inject(DeviceActionsBridge) : null),
    },
    ...leftToWorkplace,
    {
      provide: reportMissingCatalogue,
      useFactory: () => {
        const logFile = inject(FileLogService);
        return (language: string, error: unknown) =>
          logFile.writeLogError(error, `the texts of "${language}" could not be loaded`);
      },
    },
  ],
};
