/*
 * Plays a logout and the next login with two testing modules, one after the other. What
 * LeftValuesService gathers in the first is left in the second, where init() has to put the unsent
 * material back into the store.
 */
import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { LeftValuesService } from '../../../layout/form/left-values.service';
import { EncryptedSettings } from '../../../storage/encrypted-settings';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { LoginSubject } from '../../../sync/authentication/login-subject';
import { UnsentMaterialService } from './unsent-material.service';

/** The device of somebody who has logged in, with what the server knows. */
function logIn(): TaskTrial {
  const settings = { provide: EncryptedSettings, useValue: { keep: async () => undefined } };
  const trial = new TaskTrial(settings).hold('Task', { Nr: 17 }).hold('MaterialOrder', { NR: 50 }).reach();
  // Its constructor registers what is to be gathered, so without this line gather() would leave
  // the material out.
  TestBed.inject(UnsentMaterialService);
  return trial;
}

it('is there again after a logout, which has emptied the device, unless the office has it or its call is gone', async () => {
  const used = { MaterialMaster: 501, Quantity: 2.5, ModifDate: new Date(2024, 2, 5, 9) };
  const order = { NR: -1, MaterialMasterNr: 501, Quantity: 4, TaskNr: 99 };
  const piece = { NR: -2, OrderNr: 50, Quantity: 1, SerialNo: 'AB-1001' };
  // Postings -1 and -2 come back, as call 17 and order 50 are known after the login. Posting -3 is
  // dropped with call 18 and -4 with order 51, while 1200 isn't gathered at all, its number not
  // being negative. Orders aren't checked against their call: -1 returns although call 99 is
  // unknown.
  logIn()
    .hold('MaterialOrder', order)
    .hold('MaterialPosting', { ...used, NR: -1, TaskNr: 17 }, piece, { NR: 1200, TaskNr: 17 })
    .hold('MaterialPosting', { ...used, NR: -3, TaskNr: 18 }, { ...piece, NR: -4, OrderNr: 51 });
  const left = TestBed.inject(LeftValuesService).gather();

  TestBed.resetTestingModule();
  const { store } = logIn().engine;
  await TestBed.inject(LeftValuesService).leave(left);
  TestBed.inject(UnsentMaterialService).init();
  expect(store.selectSnapshot(selectEntityList('MaterialOrder'))).toEqual([{ NR: 50 }, order]);
  expect(store.selectSnapshot(selectEntityList('MaterialPosting'))).toEqual([
    { ...used, NR: -1, TaskNr: 17 },
    piece,
  ]);
});

it('waits for the login where the application starts without one', async () => {
  const order = { NR: -1, MaterialMasterNr: 501, Quantity: 4 };
  logIn().hold('MaterialOrder', order);
  const left = TestBed.inject(LeftValuesService).gather();

  TestBed.resetTestingModule();
  const { store } = logIn().engine;
  await TestBed.inject(LeftValuesService).leave(left);
  const login = TestBed.inject(LoginSubject);
  // The init() before the login must neither return the order nor use it up, since the second one
  // still has to find it.
  const orders = [false, true].map((isLoggedIn) => {
    login.next(isLoggedIn);
    TestBed.inject(UnsentMaterialService).init();
    return store.selectSnapshot(selectEntityList('MaterialOrder'));
  });
  expect(orders).toEqual([[{ NR: 50 }], [{ NR: 50 }, order]]);
});
