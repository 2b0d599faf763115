import { inject, Injectable } from '@angular/core';
import { Actions } from '@ngxs/store';
import { distinct, filter } from 'rxjs';
import { AlertService } from '../platform/dialogs/alert.service';
import { StartRootProcess } from '../state/oxel/oxel-engine.actions';
import { isWorkflowMistake } from './operators/run/oxel-engine-error';

/** Tells the technician that the workflow has no way on. The screen before it stays, and nothing on it would say so. */
@Injectable({ providedIn: 'root' })
export class DeadEndsService {
  private readonly actions = inject(Actions);
  private readonly alerts = inject(AlertService);

  observe(): void {
    this.actions
      .pipe(
        filter(({ error }) => isWorkflowMistake(error)),
        // The login has words of its own for a workflow that can't start.
        filter(({ action }) => !(action instanceof StartRootProcess)),
        // Behind operations and events the same action is tried again and again.
        distinct(({ action }) => action),
      )
      .subscribe(() => void this.alerts.alert('login_page_erroneous_workflow', 'global_title_warning'));
  }
}
