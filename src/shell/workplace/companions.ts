import { inject, Injectable, Injector } from '@angular/core';
import type { Subscription } from 'rxjs';
import { PushNotificationService } from '../../engine/push/push-notification.service';
import { FloatingMessageController } from '../../platform/floating/floating-message.controller';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { type WorkCompanion, WorkCompanions } from '../../sync/authentication/work-companion';
import { companionLoaders } from '../areas/joined-areas';
import { LivePreviewService } from '../live-preview/live-preview.service';

/** Starts what the areas let go on beside the screens, and forgets at the logout whatever is about the technician. */
@Injectable({ providedIn: 'root' })
export class Companions extends WorkCompanions {
  private readonly injector = inject(Injector);
  private readonly logFile = inject(FileLogService);
  private readonly loginSubject = inject(LoginSubject);
  private loaded?: Promise<readonly WorkCompanion[]>;
  private readonly following = new Map<WorkCompanion, Subscription | void>();

  private readonly floatingMessages = inject(FloatingMessageController);
  private readonly push = inject(PushNotificationService);
  private readonly livePreview = inject(LivePreviewService);

  /** The application also starts without a login, and still knows then who was logged in last. */
  async initTimerServices(): Promise<void> {
    await this.tellEach((companion) => {
      this.endFollowing(companion);
      if (this.loginSubject.value) this.following.set(companion, companion.init?.());
    });
  }

  async forgetAll(): Promise<void> {
    this.push.clearPushMessageBuffer();
    await this.livePreview.disconnectLivePreview();
    await this.tellEach((companion) => {
      this.endFollowing(companion);
      return companion.forget?.();
    });
    this.floatingMessages.destroy();
  }

  private endFollowing(companion: WorkCompanion): void {
    this.following.get(companion)?.unsubscribe();
    this.following.delete(companion);
  }

  /** One after the other: their messages stand in the order of the areas. What fails keeps none of the others. */
  private async tellEach(tell: (companion: WorkCompanion) => void | Promise<void>): Promise<void> {
    for (const companion of await this.load()) {
      try {
        await tell(companion);
      } catch (error) {
        this.logFile.writeLogError(error, 'what runs beside the screens');
      }
    }
  }

  private load(): Promise<readonly WorkCompanion[]> {
    return (this.loaded ??= Promise.all(
      companionLoaders.map(async (loadCompanion) => this.injector.get(await loadCompanion())),
    ).catch((error: unknown) => {
      this.loaded = undefined;
      throw error;
    }));
  }
}
