import { WebPlugin } from '@capacitor/core';
import type { BackgroundTimerPlugin } from './background-timer';

/** Browsers stop pages that nobody looks at. */
export class BackgroundTimerWeb extends WebPlugin implements BackgroundTimerPlugin {
  readonly checkPermissions = this.refuse;
  readonly requestPermissions = this.refuse;
  readonly getCurrentPosition = this.refuse;
  readonly startTimer = this.refuse;
  readonly cancelTimer = this.refuse;

  private async refuse(): Promise<never> {
    throw this.unimplemented('Not implemented');
  }
}
