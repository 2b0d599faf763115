import {
  type ApplicationConfig,
  inject,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { provideRouter, RouteReuseStrategy, withHashLocation } from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { Capacitor } from '@capacitor/core';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideIonicAngular } from '@ionic/angular/provide';
import { buildEnvironment } from '../core/environment/build-environment';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../engine/hosting/dynamic-component-manifest';
import { WorkflowLoader } from '../engine/loader/workflow-loader';
import { PortraitLock } from '../engine/state/portrait-lock';
import { SERVICE_TASK_MANIFESTS } from '../engine/service-tasks/service-task-manifest';
import { DeviceService } from '../platform/device/device.service';
import { reportMissingCatalogue } from '../platform/localisation/asset-translation-loader';
import { provideLocalization } from '../platform/localisation/localization.providers';
import { DeviceActionsBridge } from '../platform/plugins/device-actions/device-actions-bridge';
import { FileLogService } from '../storage/log/file-log.service';
import { NativeLogSource } from '../storage/log/native-log-source';
import { DeviceLock } from '../sync/answers/device-lock';
import { authHeaderInterceptor } from '../sync/authentication/auth-header.interceptor';
import { TimerStart } from '../sync/authentication/timer-start';
import { WorkflowLoading } from '../sync/authentication/workflow-loading';
import { DeviceLockAlert } from './device/device-lock-alert';
import { routes } from './pages/routes';
import { prepareStart } from './start/prepare-start';
import { ServiceInitializer } from './start/service-initializer';
import { provideStateStores } from './start/state-stores';
import { screens } from './tables/screens';
import { serviceTasks } from './tables/service-tasks';

/** Everything that the rooms of the house leave to whoever puts them together. */
export const applicationConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideZonelessChangeDetection(),
    provideStateStores(),
    provideIonicAngular({ innerHTMLTemplatesEnabled: true, useSetInputAPI: true }),
    provideRouter(routes, withHashLocation()),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideHttpClient(withInterceptors([authHeaderInterceptor])),
    provideLocalization(),
    provideServiceWorker('sw.js', {
      enabled: buildEnvironment.production,
      registrationStrategy: 'registerImmediately',
    }),
    provideAppInitializer(prepareStart),
    { provide: DeviceLock, useExisting: DeviceLockAlert },
    { provide: PortraitLock, useExisting: DeviceService },
    {
      provide: NativeLogSource,
      useFactory: () => (Capacitor.isNativePlatform() ? inject(DeviceActionsBridge) : null),
    },
    { provide: TimerStart, useExisting: ServiceInitializer },
    { provide: WorkflowLoading, useExisting: WorkflowLoader },
    { provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: screens },
    { provide: SERVICE_TASK_MANIFESTS, useValue: serviceTasks },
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
