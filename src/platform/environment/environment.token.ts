import { InjectionToken } from '@angular/core';
import { buildEnvironment } from '../../core/environment/build-environment';
import type { BuildEnvironment } from '../../core/environment/build-environment.type';

export const OxelEnvironmentToken = new InjectionToken<BuildEnvironment>('OxelEnvironment', {
  providedIn: 'root',
  factory: () => buildEnvironment,
});
