/*
 * Drives the real preview service against a fake WebSocket, so that each trial plays the editor's
 * side of the line by hand. Before each trial a small workflow is run with alerts, toasts and the
 * scanner replaced by recorders. A trial then usually calls `connect`, which starts the link and
 * opens the fake socket, and goes on through `SocketFake.latest`. What came of it is read from
 * three places: the messages the socket has sent, the recorded calls, and the flag in the store.
 */
import { TestBed } from '@angular/core/testing';
import type { AlertOptions } from '@ionic/angular';
import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../engine/running-engine.fixture';
import { AlertService, type DismissDetail } from '../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { CodeScanner } from '../../platform/scanner/code-scanner';
import { selectApp } from '../../state/app/app.selectors';
import { selectElementDefinition } from '../../state/oxel/oxel.selectors';
import { LivePreviewService } from './live-preview.service';

const address = 'ws://10.0.0.5:8080/?roomId=42';

/** The browser's end of a link whose other end the trial plays. */
class SocketFake {
  /**
   * The service makes its socket out of sight of the trials, so the constructor leaves the newest
   * one here. It is set only once a link was started.
   */
  static latest: SocketFake;
  readonly sent: Record<string, unknown>[] = [];
  /**
   * 1 is the WebSocket standard's number for an open socket and 3 for a closed one. RxJS sends
   * only while it reads 1, and closes a socket on leaving only if it is not closed yet.
   */
  readyState = 1;
  onopen?: (event: object) => void;
  onmessage?: (event: object) => void;
  onerror?: (event: object) => void;
  onclose?: (event: object) => void;

  constructor(readonly url: string) {
    SocketFake.latest = this;
  }

  send(text: string): void {
    this.sent.push(JSON.parse(text));
  }

  /**
   * Calls no `onclose`: a trial that needs the closing event fires it itself, at the moment it
   * chooses.
   */
  close(): void {
    this.readyState = 3;
  }

  receive(message: object): void {
    this.onmessage?.({ data: JSON.stringify(message) });
  }
}

describe('LivePreviewService', () => {
  const alert = vi.fn();
  const showToast = vi.fn();
  const scan = vi.fn();
  // Keeps each question with its dismissal callback, so that a trial decides when the alert counts
  // as closed.
  const questions: { options: AlertOptions; dismissed?: (detail: DismissDetail) => void }[] = [];
  const alerts = {
    alert,
    translateAlertButtons: (buttons: unknown) => buttons,
    showAlertWithOptions: async (options: AlertOptions, dismissed?: (detail: DismissDetail) => void) =>
      void questions.push({ options, dismissed }),
  };
  let engine: RunningEngine;
  let preview: LivePreviewService;

  beforeEach(() => {
    localStorage.clear();
    vi.clearAllMocks();
    // Emptied in place, because the `alerts` fake holds on to this same array.
    questions.length = 0;
    // RxJS looks up the global `WebSocket` when the service creates its link, so the fake has to
    // be there before any trial connects.
    vi.stubGlobal('WebSocket', SocketFake);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    start(true);
    engine.run(
      workflowOf(processOf('Process_Day', { impl: 'root-process' }, 'Start > User_A > User_B > End')),
    );
  });

  afterEach(() => vi.unstubAllGlobals());

  function start(isLivePreviewBuild: boolean): void {
    engine = new RunningEngine(
      { provide: OxelEnvironmentToken, useValue: { isLivePreviewBuild } },
      { provide: AlertService, useValue: alerts },
      { provide: ToastNotificationService, useValue: { showToast } },
      { provide: CodeScanner, useValue: { scan } },
    );
    preview = TestBed.inject(LivePreviewService);
  }

  // The service sends its first messages before the socket is open. RxJS holds them back until
  // `onopen`, so without that call `sent` would stay empty.
  function connect(): SocketFake {
    preview.tryStartLivePreview(address);
    SocketFake.latest.onopen?.({});
    return SocketFake.latest;
  }

  // The service sets `previewActive` on the settings, while this reads the store, so the way
  // between the two is tried as well.
  const isActive = () => engine.store.selectSnapshot(selectApp.isLivePreviewActive);

  it('joins the room and tells each user task once', () => {
    const { url, sent } = connect();
    expect([url, isActive()]).toEqual([address, true]);
    engine.finish();
    const common = { CLIENTTYPE: 'OXEL', resourceId: 'R17' };
    const update = {
      ...common,
      type: 'OXELENGINE LIVE PREVIEW UPDATE',
      started: expect.stringMatching(/Z$/),
    };
    expect(sent).toEqual([
      { roomId: 42, ...common },
      { type: '[AppState] Set State', ...common },
      { ...update, activityId: 'User_A' },
      { ...update, activityId: 'User_B' },
    ]);
  });

  // The first message has no definition and must change nothing. The second is whole, but loses
  // `countSteps` because the link parses its messages with `forgetEmpty`.
  it('shows a changed definition at once, and only a whole one', () => {
    const link = connect();
    const change = { type: '[OxelEngine] Update Flow Element Definitions', flowElementId: 'User_A' };
    const step = () => engine.store.selectSnapshot(selectElementDefinition('User_A'));
    link.receive(change);
    expect(step()?.name).toBeUndefined();
    const configs = { accordionExpanded: true, countSteps: '' };
    link.receive({ ...change, flowElementDefinition: { name: 'Good morning', configs } });
    expect(step()?.name).toBe('Good morning');
    expect(step()?.configs).toEqual({ accordionExpanded: true });
  });

  // In turn: another protocol than `ws:`, no room, a room without digits, and a text that is no
  // URL. None gets as far as connecting, so the flag stays off.
  it.each(['wss://10.0.0.5/?roomId=42', 'ws://10.0.0.5/', 'ws://10.0.0.5/?roomId=', 'room 42'])(
    'refuses %j',
    (text) => {
      preview.tryStartLivePreview(text);
      expect(alert).toHaveBeenCalledWith(
        'settings_page_alert_malformed_url_message',
        'settings_page_alert_malformed_url_header',
      );
      expect(isActive()).toBe(false);
    },
  );

  it('takes an address that has more than it needs', () => {
    preview.tryStartLivePreview(` ${address}#part `);
    expect([SocketFake.latest.url, isActive()]).toEqual([address, true]);
  });

  it.each(['', '  '])('does nothing with the empty address "%s"', (text) => {
    preview.tryStartLivePreview(text);
    expect(alert).not.toHaveBeenCalled();
    expect(isActive()).toBe(false);
  });

  // The table is built before any `beforeEach` has run, so each ending is a function that looks up
  // the service or socket late. The third column tells the toast: 'success' is one without
  // options, 'danger' one with that colour, null none. The second disconnect finds no link and
  // must add no toast.
  it.each([
    ['the user ends it', () => void preview.disconnectLivePreview(), 'success'],
    ['the room is closed to it', () => refuse(), 'danger'],
    ['the line fails', () => SocketFake.latest.onerror?.({}), 'danger'],
    ['the editor ends it', () => SocketFake.latest.onclose?.({ wasClean: true }), null],
  ])('is off when %s', async (_, end, color) => {
    connect();
    end();
    expect(isActive()).toBe(false);
    const options = color === 'danger' ? [{ color }] : [];
    expect(showToast.mock.calls).toEqual(color ? [['live_preview_disconnect_message', ...options]] : []);
    await preview.disconnectLivePreview();
    expect(showToast).toHaveBeenCalledTimes(color ? 1 : 0);
  });

  function refuse(): void {
    SocketFake.latest.receive({ websocketRoomError: 'CouldNotAddMobileClientToRoomError' });
  }

  // The old socket reports its end only after the new link stands. Since the service has
  // unsubscribed from it, that late event must not switch the new link off.
  it('leaves the link before for a new one', () => {
    const first = connect();
    connect();
    expect(first.readyState).toBe(3);
    first.onclose?.({ wasClean: true });
    expect(isActive()).toBe(true);
  });

  it('asks for the address once, and takes it from a code', async () => {
    await preview.showWebsocketServerUrlAlert();
    await preview.showWebsocketServerUrlAlert();
    expect(questions).toHaveLength(1);
    scan.mockResolvedValue(address);
    questions[0].dismissed?.({});
    await preview.handleScanner('ws://');
    expect(questions.at(-1)?.options.inputs?.[0].value).toBe(address);
  });

  // `preview` holds the stub here in spite of its type, so only the methods that the stub has can
  // be called on it.
  it('is missing in usual builds', async () => {
    start(false);
    await preview.showWebsocketServerUrlAlert();
    expect(questions).toEqual([]);
  });
});
