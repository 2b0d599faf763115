import { inject, Injectable, type Type } from '@angular/core';
import { Store } from '@ngxs/store';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import { MissingFiles } from '../../platform/device/missing-files';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import type { HostedScreen } from './activity-announcement';
import { DYNAMIC_COMPONENT_MANIFESTS } from './dynamic-component-manifest';

/** Finds the screen that a workflow names. */
@Injectable({ providedIn: 'root' })
export class UserTaskLoader {
  private readonly manifests = inject(DYNAMIC_COMPONENT_MANIFESTS);
  private readonly missingFiles = inject(MissingFiles);
  private readonly store = inject(Store);
  private readonly mistakes = inject(WorkflowMistakesService);

  async getComponentFactory(componentId: string): Promise<Type<HostedScreen>> {
    const manifest = this.manifests.find((entry) => entry.componentId === componentId);
    if (!manifest) {
      // The page stays empty, and nothing on it would say why. An operation before it tells when it can't go on.
      if (this.store.selectSnapshot(selectCurrentActivity())?.impl === componentId) void this.mistakes.warn();
      throw new Error(`UserTaskLoader: Unknown componentId "${componentId}"`);
    }
    return this.missingFiles.fetch(componentId, manifest.loadComponent);
  }
}
