/*
 * Plays a logout and the next login for one call with entries and checks what the technician is
 * told is lost. The call is noted by forget, then removed, finished or left alone, and init
 * compares. Only a call that was open on a tour of his and is now gone or done leads to a message.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { AlertService, type TranslatedAlertOptions } from '../../platform/dialogs/alert.service';
import { Remove } from '../../state/entities/entities.actions';
import { DatabaseService } from '../../storage/database.service';
import { Drafts } from '../../storage/drafts/drafts';
import { EnteredWork } from '../../sync/data/entered-work';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { LeftCallsService } from './left-calls.service';

it.each([
  ['a call of his tour that is gone after the logout', 7, 5, 'gone', [['Seal']]],
  ['one that somebody else has done meanwhile', 7, 5, 'done', [['Seal']]],
  ['one that is still there', 7, 5, 'open', []],
  ['one that he had done', 7, 6, 'gone', []],
  ['one of a customer, which only comes with its screen', 0, 5, 'gone', []],
])('names what was entered for %s', async (_, TourNr, Status, fate, expected) => {
  const told: (readonly string[] | undefined)[] = [];
  const show = async (_text: string, { details, buttons }: TranslatedAlertOptions) => {
    // The first detail is left out of the comparison; the rest are the losses.
    told.push(details?.slice(1));
    // Presses the first button at once, as if he had read the message.
    void buttons?.[0].handler?.(undefined);
  };
  const trial = new TaskTrial(
    { provide: AlertService, useValue: { show } },
    { provide: EnteredWork, useValue: { lossesOf: () => ['Seal'] } },
  );
  // Emits on subscription, so init has compared by the time it returns.
  Object.assign(TestBed.inject(DatabaseService), { appStarted: of(true) });
  const drafts = TestBed.inject(Drafts);
  await drafts.ready;
  // Only tour 7 exists, so a call with tour number 0 isn't noted at the logout.
  trial.hold('TourData', { Nr: 7 }).hold('Task', { Nr: 17, TourNr, Status });
  trial.reach();
  const posting = { NR: -1, TaskNr: 17, MaterialMaster: 501, Quantity: 2 };
  TestBed.inject(EntityDataService).draftNew('MaterialPosting', [posting], [['Task', 17]]);

  const leftCalls = TestBed.inject(LeftCallsService);
  // Has to run while the call is still there and open.
  leftCalls.forget();
  if (fate === 'gone') trial.engine.store.dispatch(new Remove('Task', [17]));
  if (fate === 'done') trial.hold('Task', { Nr: 17, TourNr, Status: 6 });
  leftCalls.init();
  expect(told).toEqual(expected);
  // Nothing of it comes back with the call.
  expect(drafts.hasAnyOf(['records'])).toBe(!expected.length);
  // A second login tells nothing again.
  leftCalls.init();
  expect(told).toEqual(expected);
});
