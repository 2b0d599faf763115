import { TestBed } from '@angular/core/testing';
import { type AlertOptions } from '@ionic/angular';
import { AlertService, type DismissDetail } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { Device, startOn } from '../transport/server-access.fixture';
import { AuthService } from './auth.service';
import { ReLoginPrompt } from './re-login-prompt';

const password = { role: 'confirm', data: { values: { ID: 'R17', Password: 'pä:ss' } } };

describe('ReLoginPrompt', () => {
  const shown: { options: AlertOptions; dismiss: (detail: DismissDetail) => void }[] = [];
  const login = vi.fn<AuthService['login']>();
  const loggedIn = vi.fn();
  let prompt: ReLoginPrompt;

  beforeEach(() => {
    shown.length = 0;
    vi.resetAllMocks();
    const alerts: Partial<AlertService> = {
      showAlertWithOptions: async (options, dismiss) => void shown.push({ options, dismiss: dismiss! }),
    };
    startOn(
      new Device(),
      [],
      [
        { provide: AlertService, useValue: alerts },
        { provide: LocalizationService, useValue: { translate: (key: string) => key } },
        { provide: AuthService, useValue: { login, getUseSessions: async () => true } },
      ],
    );
    prompt = TestBed.inject(ReLoginPrompt);
  });

  it('opens once for several refusals at the same time', async () => {
    await Promise.all([prompt.open(loggedIn), prompt.open(loggedIn), prompt.open(loggedIn)]);
    expect(shown.map(({ options }) => options.header)).toEqual(['global_auth_alert_session_title']);
  });

  it.each(['cancel', 'backdrop', undefined])('can open again after it closed by %s', async (role) => {
    await prompt.open(loggedIn);
    shown[0].dismiss({ role });
    await prompt.open(loggedIn);
    expect(shown).toHaveLength(2);
    expect(login).not.toHaveBeenCalled();
  });

  it('asks anew until the server accepts, and stays the only question meanwhile', async () => {
    login.mockResolvedValueOnce({ success: false, httpStatus: 401 });
    login.mockResolvedValueOnce({ success: true, httpStatus: 200 });
    await prompt.open(loggedIn);
    shown[0].dismiss(password);
    await prompt.open(loggedIn);
    await vi.waitFor(() => expect(shown).toHaveLength(2));
    expect(shown[1].options).toMatchObject({
      header: 'global_auth_alert_title',
      subHeader: 'login_page_auth_warning',
    });
    shown[1].dismiss(password);
    await vi.waitFor(() => expect(loggedIn).toHaveBeenCalledOnce());
    expect(login).toHaveBeenLastCalledWith({
      url: 'https://server.example/app',
      resourceId: 'R17',
      auth: 'pä:ss',
    });
  });
});
