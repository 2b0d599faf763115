import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import type { RequestQueueItem } from '../queue/request-queue-item';
import { describeSubject, findCall } from './find-call';

it.each<[string, Partial<RequestQueueItem>, string | undefined]>([
  ['its own change', { localChanges: { Task: { 17: {} } } }, 'C-17'],
  ['a changed package', { localChanges: { PurchasePackage: { 5: { ActualQuantity: 2 } } } }, 'C-17'],
  ['the report that it carries', { payload: { CallNr: 17, ReportType: 1 } }, 'C-17'],
  ['the message itself', { body: '<AddAttachment><QVID>17</QVID></AddAttachment>' }, 'C-17'],
  ['a tour, not at all', { localChanges: { TourData: { 7: {} } } }, undefined],
  ['nothing, not at all', {}, undefined],
])('finds the call by %s', (_, item, id) => {
  TestBed.configureTestingModule({ providers: [provideStore([EntitiesState])] });
  const store = TestBed.inject(Store);
  store.dispatch([
    new CreateOrReplace('Task', [{ Nr: 16 }, { Nr: 17, Id: 'C-17', TourNr: 7 }]),
    new CreateOrReplace('TourData', [{ Nr: 7 }]),
    new CreateOrReplace('Task2Purchase', [{ NR: 1, TaskNr: 17, PurchaseNr: 3 }]),
    new CreateOrReplace('Purchase', [{ NR: 3 }]),
    new CreateOrReplace('PurchasePackage', [{ NR: 5, PurchaseNr: 3 }]),
  ]);
  const request = { localChanges: {}, body: '', ...item } as RequestQueueItem;
  expect(findCall(store, request)?.Id).toBe(id);
});

it('names the values that are lost, as they were typed', () => {
  TestBed.configureTestingModule({ providers: [provideStore([EntitiesState])] });
  const store = TestBed.inject(Store);
  store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, Id: 'C-17' }]));
  const fields = { Comment: 'Paid', PaymentTotalAmount: 50, Info: '', DateFrom: '2026-12-24T08:00:00' };
  const request = { ws: 'MobileData', body: '', localChanges: { Task: { 17: fields } } };
  expect(describeSubject(store, request as unknown as RequestQueueItem)).toBe('C-17: Paid, 50');
});
