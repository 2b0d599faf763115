import { inject, Injectable, type Type } from '@angular/core';
import { MissingFiles } from '../../platform/device/missing-files';
import { AlertService } from '../../platform/dialogs/alert.service';
import type { HostedScreen } from './activity-announcement';
import { DYNAMIC_COMPONENT_MANIFESTS } from './dynamic-component-manifest';

/** Finds the screen that a workflow names. */
@Injectable({ providedIn: 'root' })
export class UserTaskLoader {
  private readonly manifests = inject(DYNAMIC_COMPONENT_MANIFESTS);
  private readonly alerts = inject(AlertService);
  private readonly missingFiles = inject(MissingFiles);

  async getComponentFactory(componentId: string): Promise<Type<HostedScreen>> {
    const manifest = this.manifests.find((entry) => entry.componentId === componentId);
    if (!manifest) {
      // The page stays empty, and nothing on it would say why.
      void this.alerts.alert('login_page_erroneous_workflow', 'global_title_warning');
      throw new Error(`UserTaskLoader: Unknown componentId "${componentId}"`);
    }
    return this.missingFiles.fetch(componentId, manifest.loadComponent);
  }
}
