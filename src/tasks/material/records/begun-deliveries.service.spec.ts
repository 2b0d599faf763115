/*
 * Takes one delivery from its first note to its end and checks that the drafts hold something to
 * lose only in between.
 */
import { TestBed } from '@angular/core/testing';
import { provideStates } from '@ngxs/store';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { NotePreparation } from '../../../state/call-process/call-process.actions';
import { CallProcessState } from '../../../state/call-process/call-process.state';
import { Drafts } from '../../../storage/drafts/drafts';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { BegunDeliveriesService } from './begun-deliveries.service';

it('loses nothing with a delivery that is done', async () => {
  const trial = new TaskTrial(provideStates([CallProcessState]))
    .hold('Task', { Nr: 17, Status: 5 })
    .hold('PurchasePackage', { NR: 1 })
    .reach();
  const drafts = TestBed.inject(Drafts);
  // init() reads the kept drafts at once, so they have to be ready before it.
  await drafts.ready;
  // One draft left over of either kind keeps this true.
  const isAnythingLost = () => drafts.hasAnyOf(['records', 'begunDeliveries']);
  TestBed.inject(BegunDeliveriesService).init();
  trial.engine.store.dispatch(new NotePreparation(17, 'packages'));
  TestBed.inject(EntityDataService).draft('PurchasePackage', [1], { deliveryPackageHandlingState: 1 });
  expect(isAnythingLost()).toBe(true);
  // The status goes from 5 to 6; now the edited package and the begun delivery both have to go.
  TestBed.inject(EntityDataService).update('Task', 17, { Status: 6 });
  expect(isAnythingLost()).toBe(false);
});
