/*
 * Joins the store to a WebSocket in both directions. User tasks that become active go out as
 * messages, and changed element definitions come in and are dispatched. An address is typed or
 * scanned in the alert, checked in `tryStartLivePreview` and handed on to `connectLivePreview`.
 * However a link ends, its end passes through `onLivePreviewComplete`, which drops the link and
 * clears `previewActive`; the callers add the toast where there is one. A null `link` means that
 * nothing is connected, and sending then does nothing.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { distinct, EMPTY, filter, type Subscription, switchMap } from 'rxjs';
import { webSocket, type WebSocketSubject } from 'rxjs/webSocket';
import { filterTruthy } from '../../core/utility/functions/streams';
import { parseJson } from '../../core/utility/records/json';
import { isPlainObject, isString } from '../../core/utility/values/type-tests';
import { forgetEmpty } from '../../engine/definitions/forget-empty';
import { AlertService, type AlertValues } from '../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { CodeScanner } from '../../platform/scanner/code-scanner';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { type ActivityInstance, InstanceState } from '../../state/oxel/instances';
import { UpdateFlowElementDefinitions } from '../../state/oxel/oxel-engine.actions';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { LivePreviewStubService } from './live-preview-stub.service';
import { readPreviewAddress } from './preview-address';

type PreviewMessage = Readonly<Record<string, unknown>>;
type PreviewLink = WebSocketSubject<unknown>;

const clientType = 'OXEL';
const roomError = 'CouldNotAddMobileClientToRoomError';
const addressField = 'websocketServerUrl';

/**
 * The link to the workflow editor, over which a workflow is tried out while it is drawn: the editor learns which
 * screen is shown, and what it changes shows at once. Only builds that are made for it have it.
 */
@Injectable({
  providedIn: 'root',
  // The factory runs in an injection context, which the `inject` calls in the fields and the
  // constructor need. With the stub, nothing here is constructed and the store is not watched.
  useFactory: () =>
    inject(OxelEnvironmentToken).isLivePreviewBuild ? new LivePreviewService() : new LivePreviewStubService(),
})
export class LivePreviewService {
  private readonly store = inject(Store);
  private readonly appSettings = inject(AppSettingsService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly localization = inject(LocalizationService);
  private readonly scanner = inject(CodeScanner);

  private link: PreviewLink | null = null;
  private listening?: Subscription;
  /**
   * The user task that became active last, noted with or without a link, so that a link made later
   * can be told of it at once.
   */
  private currentFlowElement?: ActivityInstance;
  /** What was entered last. */
  private address = '';
  /**
   * Set before the alert is awaited, so that a second call while it is still opening returns at
   * once.
   */
  private isAlertOpen = false;

  constructor() {
    // The link of the last run is gone.
    this.appSettings.previewActive = false;
    // Logging out switches to `EMPTY` and so leaves the store, and the next login selects anew.
    // `distinct` stands outside that switch and remembers each guid throughout: if the tasks A, A,
    // B, A pass the filter, only A and B come through. Without it, every change to a running task
    // would be sent as a new screen.
    inject(LoginSubject)
      .pipe(
        switchMap((isLoggedIn) => (isLoggedIn ? this.store.select(selectCurrentActivity()) : EMPTY)),
        filterTruthy(),
        filter(({ $type, state }) => $type === BpmnElementType.UserTask && state === InstanceState.ACTIVE),
        distinct(({ guid }) => guid),
      )
      .subscribe((activity) => {
        this.currentFlowElement = activity;
        this.sendLivePreviewFlowElementUpdateMessage(activity);
      });
  }

  async showWebsocketServerUrlAlert(): Promise<void> {
    if (this.isAlertOpen) return;
    this.isAlertOpen = true;
    const texts = 'settings_page_alert_enter_websocket_url';
    await this.alerts.showAlertWithOptions(
      {
        header: this.localization.translate(`${texts}_header`),
        message: this.localization.translate(`${texts}_message`),
        cssClass: 'live-preview-alert',
        inputs: [
          {
            name: addressField,
            type: 'url',
            value: this.address,
            placeholder: 'ws://<<IP>>:<<port>>/?roomId=<<roomId>>',
          },
        ],
        buttons: this.alerts.translateAlertButtons([
          {
            text: `${texts}_scan_qr_button`,
            // Starts the scan without returning its promise. The alert closes meanwhile, and
            // `handleScanner` opens a new one when the scan is done.
            handler: (values: AlertValues) => void this.handleScanner(values[addressField]),
          },
          {
            text: 'global_label_button_ok',
            handler: (values: AlertValues) => this.tryStartLivePreview(values[addressField]),
          },
        ]),
      },
      () => (this.isAlertOpen = false),
    );
  }

  /**
   * Blank text ends silently, as when the user confirms an empty field, while text that cannot be
   * used brings an alert. A query of `roomId=42` gives the number 42, which is sent as the first
   * message.
   */
  tryStartLivePreview(text: string): void {
    const address = text.trim();
    if (!address) return;
    // Kept before it is checked, so that a mistyped address is offered again for correction.
    this.address = address;
    const target = readPreviewAddress(address);
    if (!target) return void this.tellMalformedAddress();
    const deserializer = ({ data }: MessageEvent) => parseJson(data, forgetEmpty);
    this.connectLivePreview(webSocket<unknown>({ url: target.url, deserializer }), target.roomId);
  }

  /** Takes the place of a link that is there already. */
  connectLivePreview(link: PreviewLink, roomId: number): void {
    // Has to come first: if the old link were still listened to, its end would clear the new one.
    this.forgetLink();
    // Set before subscribing and sending, since `sendLivePreviewMessage` reads this field, and a
    // failure during subscribing has to be able to clear it again.
    this.link = link;
    this.appSettings.previewActive = true;
    // Subscribing is what opens the socket. The messages below are queued by RxJS until it is open
    // and then go out in this order, the room first.
    this.listening = link.subscribe({
      next: (message) => this.onLivePreviewMessage(message),
      error: (error: unknown) => this.onLivePreviewError(error),
      complete: () => this.onLivePreviewComplete(),
    });
    this.sendLivePreviewMessage({ roomId });
    this.sendLivePreviewMessage({ type: '[AppState] Set State' });
    if (this.currentFlowElement) this.sendLivePreviewFlowElementUpdateMessage(this.currentFlowElement);
  }

  async disconnectLivePreview(): Promise<void> {
    if (!this.link) return;
    // Runs before the toast is awaited, so the link is already off when the call returns its
    // promise.
    this.onLivePreviewComplete();
    await this.toasts.showToast('live_preview_disconnect_message');
  }

  sendLivePreviewMessage(message: PreviewMessage): void {
    // The two common fields come after the spread, so no message can replace them. The resource is
    // read anew for each message.
    this.link?.next({ ...message, CLIENTTYPE: clientType, resourceId: this.appSettings.activeResourceId });
  }

  sendLivePreviewFlowElementUpdateMessage({ id, startTimestamp }: ActivityInstance): void {
    const type = 'OXELENGINE LIVE PREVIEW UPDATE';
    this.sendLivePreviewMessage({ type, activityId: id, started: startTimestamp });
  }

  /**
   * Anything may arrive, so the shape is checked before use. An update that lacks its id or
   * definition stays in the first branch and is dropped without a toast. A message that carries
   * this client's own type counts as the sign of being connected, and the room error ends the link
   * like a failed line.
   */
  onLivePreviewMessage(message: unknown): void {
    if (!isPlainObject(message)) return;
    const { type, flowElementId, flowElementDefinition, CLIENTTYPE, websocketRoomError } = message;
    if (type === UpdateFlowElementDefinitions.type) {
      if (isString(flowElementId) && isPlainObject(flowElementDefinition))
        this.store.dispatch(new UpdateFlowElementDefinitions(flowElementId, flowElementDefinition));
    } else if (CLIENTTYPE === clientType) void this.toasts.showToast('live_preview_connect_message');
    else if (websocketRoomError === roomError) this.onLivePreviewError();
  }

  /**
   * A refused room passes no error, so only the toast tells of it; a failed line is also written
   * to the console.
   */
  onLivePreviewError(error?: unknown): void {
    this.onLivePreviewComplete();
    void this.toasts.showToast('live_preview_disconnect_message', { color: 'danger' });
    // eslint-disable-next-line no-console
    if (error) console.error(error);
  }

  /**
   * Shows nothing itself, so an orderly close by the editor stays silent.
   */
  onLivePreviewComplete(): void {
    this.forgetLink();
    this.appSettings.previewActive = false;
  }

  /** The code may hold the address; the user looks at it once more. */
  async handleScanner(address: string): Promise<void> {
    // The alert whose button led here may not have reported its dismissal yet. With the flag still
    // set, the call at the end would return without asking.
    this.isAlertOpen = false;
    // Stored before scanning, so that the typed text outlives a scan that throws. A scan that
    // yields null or undefined falls back to it too.
    this.address = address;
    this.address = (await this.scanner.scan()) ?? address;
    await this.showWebsocketServerUrlAlert();
  }

  private tellMalformedAddress(): Promise<void> {
    const texts = 'settings_page_alert_malformed_url';
    return this.alerts.alert(`${texts}_message`, `${texts}_header`);
  }

  /** Nobody listens any more, which closes it. */
  private forgetLink(): void {
    // An unsubscribed link no longer calls `onLivePreviewComplete`, so dropping it shows no toast.
    // Calling this again, or before there was any link, does no harm.
    this.listening?.unsubscribe();
    this.link = null;
  }
}
