import { TestBed } from '@angular/core/testing';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { ModalController } from '../../platform/overlays/modal-controller';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { AuthService } from '../../sync/authentication/auth.service';
import { RequestService } from '../../sync/queue/request.service';
import { ChangePasswordComponent } from './change-password.component';

it.each([
  ['closes when the server has agreed', false],
  ['closes nothing else when it was left before that', true],
])('the change of the password %s', async (_, isLeft) => {
  let answer = (_answer: object) => {};
  const executeRequest = () => new Promise((resolve) => (answer = resolve));
  const [changePassword, dismiss] = [vi.fn(), vi.fn()];
  const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
  TestBed.overrideComponent(ChangePasswordComponent, { set: { imports: [], template: '' } });
  TestBed.configureTestingModule({
    providers: [
      provide(AppSettingsService, { activeResourceId: 'R17' }),
      provide(AuthService, { changePassword }),
      provide(ModalController, { dismiss }),
      provide(RequestService, { executeRequest }),
      provide(ToastNotificationService, { showToast: async () => undefined }),
    ],
  });
  const page = TestBed.createComponent(ChangePasswordComponent);
  const { componentInstance: component } = page;
  for (const field of ['currentPassword', 'newPassword', 'newPasswordConfirm'] as const)
    component[field].set('sesame');

  const changed = component['onChangePasswordSubmit']();
  if (isLeft) page.destroy();
  answer({ meta: { httpStatus: 200 }, response: { Error: '' } });
  await changed;
  expect(changePassword).toHaveBeenCalledWith({ resourceId: 'R17', auth: 'sesame' });
  expect(dismiss).toHaveBeenCalledTimes(isLeft ? 0 : 1);
});
