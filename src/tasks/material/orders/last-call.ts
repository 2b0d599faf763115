import { Injectable } from '@angular/core';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';

/** The call whose orders were looked at last: a list that is opened outside of a call still shows them. */
@Injectable({ providedIn: 'root' })
export class LastCall implements WorkCompanion {
  id?: string;

  forget(): void {
    this.id = undefined;
  }
}
