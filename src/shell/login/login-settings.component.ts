import { ChangeDetectionStrategy, Component } from '@angular/core';
@Component({
  selector: 'oxel-login-settings',
  template: `x`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginSettingsComponent {}
