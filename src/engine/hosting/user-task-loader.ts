import { inject, Injectable, type Type } from '@angular/core';
import { MissingFiles } from '../../platform/device/missing-files';
import type { HostedScreen } from './activity-announcement';
import { DYNAMIC_COMPONENT_MANIFESTS } from './dynamic-component-manifest';

/** Finds the screen that a workflow names. */
@Injectable({ providedIn: 'root' })
export class UserTaskLoader {
  private readonly manifests = inject(DYNAMIC_COMPONENT_MANIFESTS);
  private readonly missingFiles = inject(MissingFiles);

  async getComponentFactory(componentId: string): Promise<Type<HostedScreen>> {
    const manifest = this.manifests.find((entry) => entry.componentId === componentId);
    if (!manifest) throw new Error(`UserTaskLoader: Unknown componentId "${componentId}"`);
    return this.missingFiles.fetch(componentId, manifest.loadComponent);
  }
}
