/*
 * Drives ProcessConfigLinkService with fakes for settings, language, dialogs, login, data and
 * files, and checks what it changes and what it asks. The fakes append to the shared `done` as
 * they are called, so a single comparison covers both the steps and their order. `answer`,
 * `isAllSent`, `url` and `begun` steer the fakes and are read at the time of the call, so a test
 * can change them after the service exists. LinkQuestions has no fake, so its real warnings reach
 * `yesNo`.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { Drafts } from '../../storage/drafts/drafts';
import { FileLogService } from '../../storage/log/file-log.service';
import { AttachmentService } from '../../sync/attachments/attachment.service';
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
  let url: string;
  let begun: string[];
  const yesNo = vi.fn(async (..._question: unknown[]) => answer);

  beforeEach(() => {
    // The mock is shared by all tests. Clearing forgets its calls but keeps its implementation,
    // which reads `answer` when it is called.
    yesNo.mockClear();
    done = [];
    logged = [];
    [answer, isAllSent, url] = [true, true, ''];
    begun = [];
    // `askForLogout` subscribes only after `logout` has returned, when false has already been
    // emitted. A BehaviorSubject replays it; with a plain Subject that wait would not end.
    loginSubject = new BehaviorSubject(false);
    const logout = async () => {
      done.push('log out');
      // When something could not be sent, the login stays as it was and the result is false, which
      // makes `askForLogout` give up.
      if (isAllSent) loginSubject.next(false);
      return isAllSent;
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: AppSettingsService,
          useValue: {
            setSettings: ({ URL }: { URL: string }) => done.push(URL),
            // A getter, because tests assign `url` after this object is built; a plain property
            // would keep the value from the setup.
            get url() {
              return url;
            },
          },
        },
        {
          provide: LocalizationService,
          useValue: {
            setLanguage: async (language: string) => done.push(language),
            translate: (key: string) => key,
          },
        },
        { provide: AlertService, useValue: { yesNo } },
        { provide: LoginSubject, useValue: loginSubject },
        { provide: DataService, useValue: { deleteAll: async (all: boolean) => done.push(`clear ${all}`) } },
        { provide: DoLogoutService, useValue: { logout } },
        {
          provide: Drafts,
          useValue: {
            ready: Promise.resolve(),
            hasAnyOf: (kinds: readonly string[]) => begun.some((kind) => kinds.includes(kind)),
            // Leaves the photo, which belongs to the attachments: `deleteAllFiles` below removes
            // just that. A list holding both kinds is emptied only by the two together.
            forgetAll: async () => (begun = begun.filter((what) => what === 'photo')),
          },
        },
        {
          provide: AttachmentService,
          useValue: {
            hasLeftFiles: async () => begun.includes('photo'),
            deleteAllFiles: async () => (begun = begun.filter((what) => what !== 'photo')),
          },
        },
        { provide: FileLogService, useValue: { writeLogMessage: (line: string) => logged.push(line) } },
        { provide: Workplace, useValue: { open: async () => undefined } },
      ],
    });
    links = TestBed.inject(ProcessConfigLinkService);
  });

  it('sets up a device that nobody works with', async () => {
    await links.processAppConfigString(link);
    // 'clear true' records that `deleteAll` was called with true. The data goes last, after the
    // address and the language.
    expect(done).toEqual(['https://new', 'de', 'clear true']);
  });

  it('changes nothing when it is another text', async () => {
    await links.processAppConfigString('Server=new');
    await links.processAppConfigString('');
    expect(done).toEqual([]);
  });

  it.each([false, true])('leaves the device as it is when it was cut off (at work: %s)', async (isAtWork) => {
    loginSubject.next(isAtWork);
    // Cut off within the key: 'Serv' is not a known one, so Server keeps its empty default.
    await links.processAppConfigString('appsettings?Serv');
    expect(yesNo).not.toHaveBeenCalled();
    expect(done).toEqual([]);
    expect(logged).toHaveLength(1);
  });

  it('waits for the logout, so that the work of today goes to the server it belongs to', async () => {
    loginSubject.next(true);
    await links.processAppConfigString(link);
    expect(done).toEqual(['log out', 'https://new', 'de', 'clear true']);
  });

  it('asks once when it is tapped twice, and again the next time', async () => {
    loginSubject.next(true);
    answer = false;
    // Both calls start before either has finished, so they share one question. The later call
    // comes after both have ended and has to ask afresh.
    await Promise.all([links.processAppConfigString(link), links.processAppConfigString(link)]);
    expect(yesNo).toHaveBeenCalledOnce();
    await links.processAppConfigString(link);
    expect(yesNo).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['https://new', link, null],
    ['HTTPS://new:443/', link, null],
    ['https://old', link, ['https://new', []]],
    ['https://old', 'appsettings?Server=old@new', ['https://new', []]],
    ['https://new', `${link}&SSL=0`, ['http://new', ['login_page_unsecure_connection_warning']]],
  ])('at a device that knows %s, "%s" asks for %j', async (stored, text, question) => {
    url = stored;
    answer = false;
    await links.processAppConfigString(text);
    const asked = yesNo.mock.calls.map(([address, options]) => [
      address,
      (options as { details: string[] }).details,
    ]);
    expect(asked).toEqual(question ? [question] : []);
    expect(done).toHaveLength(question ? 0 : 3);
  });

  // The columns are the title, the stored address, whether somebody is logged in, what was begun,
  // and whether the warning appears. 'materialNumbers' is not among the kinds of work in
  // LinkQuestions, so it is removed without a warning.
  it.each([
    ['another server tells what goes with it, and takes it along', 'https://old', false, 'records', true],
    ['another server does so at work too', 'https://old', true, 'typedValues', true],
    ['another server does so with photos', 'https://old', true, 'photo', true],
    ['another server takes its numbers along without a word', 'https://old', false, 'materialNumbers', false],
    ['the same server leaves what was begun', 'https://new', false, 'photo', false],
    ['the same server does so at work too', 'https://new', true, 'records', false],
  ])('for %s', async (_, stored, isAtWork, what, isTold) => {
    loginSubject.next(isAtWork);
    [url, begun] = [stored, [what]];
    await links.processAppConfigString(link);
    // Gathers the details of all questions, so it does not matter which of them carried the
    // warning.
    const told = yesNo.mock.calls.flatMap(([, options]) => (options as { details: string[] }).details);
    expect(told.includes('worker_journal_refresh_warning_text')).toBe(isTold);
    // Only a change of server empties the list; at the same server even the photo stays.
    expect(begun).toEqual(stored === 'https://old' ? [] : [what]);
  });

  it('logs out who has got in while its question was open', async () => {
    url = 'https://old';
    // The login happens while the first question is open, so its answer no longer suffices: a
    // second question and a logout must follow. That second call falls back to the usual
    // implementation, which says yes.
    yesNo.mockImplementationOnce(async () => {
      loginSubject.next(true);
      return true;
    });
    await links.processAppConfigString(link);
    expect(yesNo).toHaveBeenCalledTimes(2);
    expect(done).toEqual(['log out', 'https://new', 'de', 'clear true']);
  });

  it('asks for each of two links that come at once', async () => {
    loginSubject.next(true);
    answer = false;
    // The texts differ in SSL, so they count as two links even though they overlap, unlike one
    // link tapped twice.
    await Promise.all([link, `${link}&SSL=0`].map((text) => links.processAppConfigString(text)));
    expect(yesNo).toHaveBeenCalledTimes(2);
  });

  it('is forgotten when the user declines or can’t be logged out', async () => {
    loginSubject.next(true);
    answer = false;
    await links.processAppConfigString(link);
    expect(done).toEqual([]);
    // Now the user agrees but the logout fails: 'log out' is recorded, and neither address,
    // language nor data is touched.
    [answer, isAllSent] = [true, false];
    await links.processAppConfigString(link);
    expect(done).toEqual(['log out']);
  });
});
