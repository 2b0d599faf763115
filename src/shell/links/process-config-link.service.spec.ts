import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { DataService } from '../../sync/data/data.service';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';
import { Workplace } from '../workplace/workplace';
import { ProcessConfigLinkService } from './process-config-link.service';

const link = 'appsettings?Server=new&FMExtID=S17&Locale=de';

describe('a configuration link', () => {
  let done: string[];
  let logged: string[];
  let answer: boolean;
  let isAllSent: boolean;
  let loginSubject: BehaviorSubject<boolean>;
  let links: ProcessConfigLinkService;
  const yesNo = vi.fn(async () => answer);

  beforeEach(() => {
    yesNo.mockClear();
    done = [];
    logged = [];
    [answer, isAllSent] = [true, true];
    loginSubject = new BehaviorSubject(false);
    const tryLogout = async (clearAll: boolean) => {
      done.push(`log out ${clearAll}`);
      if (isAllSent) loginSubject.next(false);
      return isAllSent;
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: AppSettingsService,
          useValue: { setSettings: ({ URL }: { URL: string }) => done.push(URL) },
        },
        {
          provide: LocalizationService,
          useValue: { setLanguage: async (language: string) => done.push(language) },
        },
        { provide: AlertService, useValue: { yesNo } },
        { provide: LoginSubject, useValue: loginSubject },
        { provide: DataService, useValue: { deleteAll: async (all: boolean) => done.push(`clear ${all}`) } },
        { provide: DoLogoutService, useValue: { tryLogout } },
        { provide: FileLogService, useValue: { writeLogMessage: (line: string) => logged.push(line) } },
        { provide: Workplace, useValue: { open: async () => undefined } },
      ],
    });
    links = TestBed.inject(ProcessConfigLinkService);
  });

  it('sets up a device that nobody works with', async () => {
    await links.processAppConfigString(link);
    expect(done).toEqual(['https://new', 'de', 'clear true']);
  });

  it('changes nothing when it is another text', async () => {
    await links.processAppConfigString('Server=new');
    await links.processAppConfigString('');
    expect(done).toEqual([]);
  });

  it.each([false, true])('leaves the device as it is when it was cut off (at work: %s)', async (isAtWork) => {
    loginSubject.next(isAtWork);
    await links.processAppConfigString('appsettings?Serv');
    expect(yesNo).not.toHaveBeenCalled();
    expect(done).toEqual([]);
    expect(logged).toHaveLength(1);
  });

  it('waits for the logout, so that the work of today goes to the server it belongs to', async () => {
    loginSubject.next(true);
    await links.processAppConfigString(link);
    expect(done).toEqual(['log out true', 'https://new', 'de', 'clear true']);
  });

  it('asks once when it is tapped twice, and again the next time', async () => {
    loginSubject.next(true);
    answer = false;
    await Promise.all([links.processAppConfigString(link), links.processAppConfigString(link)]);
    expect(yesNo).toHaveBeenCalledOnce();
    await links.processAppConfigString(link);
    expect(yesNo).toHaveBeenCalledTimes(2);
  });

  it('is forgotten when the user declines or can’t be logged out', async () => {
    loginSubject.next(true);
    answer = false;
    await links.processAppConfigString(link);
    expect(done).toEqual([]);
    [answer, isAllSent] = [true, false];
    await links.processAppConfigString(link);
    expect(done).toEqual(['log out true']);
  });
});
