/*
 * Taps the counter's button with a real store and a fake request service that plays the course of
 * a sync. Each case names the status the sync ends with, the colour the badge should then have and
 * the toasts that should have been shown.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { provideStore, Store } from '@ngxs/store';
import { DateFormatter } from '../../platform/format/date-formatter';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import type { RequestStatus } from '../../state/app/app-state.model';
import { SetRequestQueueStatus } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { RequestService } from '../../sync/queue/request.service';
import { RequestQueueCounterComponent } from './request-queue-counter.component';

it.each<[RequestStatus, string | undefined, string[]]>([
  ['idle', 'success', []],
  ['fail', 'danger', ['global_text_request_failed']],
])('after a tap on the waiting requests that ends with "%s"', async (end, colour, told) => {
  const showToast = vi.fn();
  const tell = (latestRequestStatus: RequestStatus) => {
    // One request waits throughout, so the count alone gives 'success'; only a failure turns that
    // into 'danger'.
    const status = { requests: ['Break'], currentRequest: '', localChanges: false, latestRequestStatus };
    TestBed.inject(Store).dispatch(new SetRequestQueueStatus(status));
  };
  // Both states are dispatched before the promise is handed back, so a component that began to
  // listen only after awaiting forceSync would miss the end.
  const forceSync = async () => (tell('proceed'), tell(end));
  TestBed.configureTestingModule({
    imports: [TranslocoTestingModule.forRoot({ langs: {} })],
    providers: [
      provideZonelessChangeDetection(),
      provideStore([AppState]),
      { provide: DateFormatter, useValue: {} },
      { provide: RequestService, useValue: { forceSync } },
      { provide: ToastNotificationService, useValue: { showToast } },
    ],
  });
  const fixture = TestBed.createComponent(RequestQueueCounterComponent);
  const element = fixture.nativeElement as HTMLElement;
  // The first drawing must be over, or there is no button to tap.
  await fixture.whenStable();
  element.querySelector('button')!.click();
  // The click doesn't hand back the promise of its handler, so the toast has to be polled for.
  await vi.waitFor(() => expect(showToast.mock.calls.map(([text]) => text)).toEqual(told));
  await fixture.whenStable();
  expect(element.querySelector('oxel-badge')).toMatchObject({ color: colour });
});
