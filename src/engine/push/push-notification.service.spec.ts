import { TestBed } from '@angular/core/testing';
import { PushNotificationBridge } from '../../platform/plugins/push-notification/push-notification-bridge';
import type { PushNotificationMessage } from '../../platform/plugins/push-notification/push-notification.plugin';
import { SetPushToken } from '../../state/app/app.actions';
import { selectApp } from '../../state/app/app.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { RunningEngine } from '../running-engine.fixture';
import { PushNotificationService } from './push-notification.service';

/** The phone: it tells what its platform tells. */
class PhoneFake {
  tellToken: (event: { value: string }) => void = () => {};
  tellError: (error: unknown) => void = () => {};
  tellMessage: (notification: PushNotificationMessage) => void = () => {};
  tellTap: (action: { notification: PushNotificationMessage }) => void = () => {};
  permissions = ['prompt', 'granted'];

  addListenerRegistration = (callback: typeof this.tellToken) => (this.tellToken = callback);
  addListenerRegistrationError = (callback: typeof this.tellError) => (this.tellError = callback);
  addListenerNotificationReceived = (callback: typeof this.tellMessage) => (this.tellMessage = callback);
  addListenerNotificationActionPerformed = (callback: typeof this.tellTap) => (this.tellTap = callback);
  checkPermissions = async () => ({ receive: this.permissions[0] });
  requestPermissions = async () => ({ receive: this.permissions[1] });
  register = async () => this.tellToken({ value: 'token-1' });
}

describe('PushNotificationService', () => {
  let phone: PhoneFake;
  let engine: RunningEngine;
  let service: PushNotificationService;
  let login: LoginSubject;

  beforeEach(() => {
    localStorage.clear();
    phone = new PhoneFake();
    engine = new RunningEngine({ provide: PushNotificationBridge, useValue: phone });
    service = TestBed.inject(PushNotificationService);
    login = TestBed.inject(LoginSubject);
  });

  const token = () => engine.store.selectSnapshot(selectApp.pushToken);

  it.each([
    [['granted'], 'token-1'],
    [['prompt', 'granted'], 'token-1'],
    [['prompt', 'denied'], ''],
    [['denied'], ''],
  ])('with the permissions %j keeps the token "%s"', async (permissions, expected) => {
    phone.permissions = permissions;
    await service.register();
    expect(token()).toBe(expected);
  });

  it('keeps the token of the device for the next login', async () => {
    await service.register();
    login.next(false);
    engine.store.dispatch(new SetPushToken(''));
    login.next(true);
    expect(token()).toBe('token-1');
  });

  it('logs what goes wrong and lets the application go on', async () => {
    phone.register = () => Promise.reject(new Error('no service'));
    await service.register();
    phone.tellError({ error: 'later' });
    expect(engine.log).toEqual(['no push messages | Error: no service', '{"error":"later"}']);
  });

  it('remembers the latest message for whoever asks later, until the logout', async () => {
    await service.register();
    const heard: unknown[] = [];
    const listen = () => service.getPushStream().subscribe(({ message }) => heard.push(message));

    phone.tellMessage({ data: { message: 'before the login' } });
    login.next(true);
    phone.tellMessage({ data: { message: 'first' } });
    phone.tellTap({ notification: { data: { message: 'second' } } });
    listen();
    expect(heard).toEqual(['second']);

    login.next(false);
    service.clearPushMessageBuffer();
    phone.tellMessage({ data: { message: 'for nobody' } });
    login.next(true);
    listen();
    expect(heard).toEqual(['second']);
  });
});
