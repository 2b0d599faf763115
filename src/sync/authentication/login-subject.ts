import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { LoginStatusService } from './login-status.service';

/** True while someone is logged in and the workflow is loaded; long-running services follow it. */
@Injectable({ providedIn: 'root' })
export class LoginSubject extends BehaviorSubject<boolean> {
  private readonly loginStatus = inject(LoginStatusService);

  constructor() {
    super(false);
  }

  /** Takes the login over from the stores, once they are restored. */
  checkLogin(): void {
    this.next(this.loginStatus.hasActiveResourceAndLoadedWorkflow());
  }
}
