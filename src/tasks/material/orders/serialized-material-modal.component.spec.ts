/*
 * Checks the modal that books pieces by serial number, from the events of its text field to the
 * postings in the store. Each test starts with an active engineer, an order with two pieces
 * remaining and one posting that the server has already. The tests send custom events to the field
 * and read the postings back, so the bindings of the template are covered along with the
 * component.
 */
import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { SerializedMaterialModalComponent } from './serialized-material-modal.component';

describe('The serial numbers of an order', () => {
  // Shared by the tests, so beforeEach clears the recorded calls. Clearing keeps the
  // implementations, and yesNo goes on answering yes.
  const alerts = { alert: vi.fn(), yesNo: vi.fn(async () => true) };
  let trial: TaskTrial;
  let fixture: ComponentFixture<SerializedMaterialModalComponent>;

  beforeEach(async () => {
    vi.clearAllMocks();
    trial = new TaskTrial(
      provideZonelessChangeDetection(),
      importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
      { provide: AlertService, useValue: alerts },
      { provide: ModalController, useValue: {} },
    ).reach();
    trial.hold('Engineer', { Nr: 5, Id: 'R17' });
    trial.engine.store.dispatch(new SetActive('Engineer', 5));
    trial.hold('MaterialOrder', { NR: 51, MaterialMasterNr: 502, Remaining: 2 });
    // The positive NR marks a posting that the server has taken. It doesn't count against
    // Remaining, so two new pieces still fit, but its serial number does count as a duplicate.
    trial.hold('MaterialPosting', { NR: 9, OrderNr: 51, SerialNo: 'AA-0001', Quantity: 1 });
    fixture = TestBed.createComponent(SerializedMaterialModalComponent);
    fixture.componentRef.setInput('orderNr', 51);
    await fixture.whenStable();
  });

  const tell = async (event: string, detail: string) => {
    const field = (fixture.nativeElement as HTMLElement).querySelector('oxel-autocomplete')!;
    field.dispatchEvent(new CustomEvent(event, { detail }));
    await fixture.whenStable();
  };
  const pieces = () =>
    trial.engine.store.selectSnapshot(selectEntityList('MaterialPosting')).map(({ SerialNo }) => SerialNo);

  it('are booked as soon as they are entered, each as one piece for the van', async () => {
    await tell('valueOnEnterPressed', ' AC-2001 ');
    expect(trial.record('MaterialPosting', -1)).toMatchObject({
      SerialNo: 'AC-2001',
      OrderNr: 51,
      MaterialMaster: 502,
      Quantity: 1,
      ToType: EnumMaterialTableType.enummaterialtabletype_engineer,
      ToNr: 5,
    });
  });

  it('leave out what says nothing, and what a completed text says twice', async () => {
    await tell('valueOnEnterPressed', '');
    await tell('valueOnEnterPressed', '  ');
    // The match books the piece, and takeEnter drops the Enter with the same text. Were it passed
    // on to add, the duplicate alert would fire and the last expectation would fail.
    await tell('autocompleteMatched', 'AC-2001');
    await tell('valueOnEnterPressed', 'AC-2001');
    expect(pieces()).toEqual(['AA-0001', 'AC-2001']);
    expect(alerts.alert).not.toHaveBeenCalled();
  });

  it('are refused when they are there already or more than remain', async () => {
    // AA-0001 and the second B-1 are duplicates, B-1 and B-2 use up the two remaining pieces, and
    // B-3 is one too many.
    for (const serial of ['AA-0001', 'B-1', 'B-1', 'B-2', 'B-3']) await tell('valueOnEnterPressed', serial);
    expect(pieces()).toEqual(['AA-0001', 'B-1', 'B-2']);
    expect(alerts.alert.mock.calls).toEqual([
      ['material_serial_number_already_exists'],
      ['material_serial_number_already_exists'],
      ['material_serial_number_max_amount_added'],
    ]);
  });

  it('can be removed until they are on their way', async () => {
    await tell('valueOnEnterPressed', 'B-1');
    await tell('valueOnEnterPressed', 'B-2');
    // B-1 was stored under the number -1. A queued request that carries this number makes the
    // piece no longer removable, so only B-2 goes.
    const item = { ws: 'MobileMaterialBooking', localChanges: { MaterialPosting: { '-1': {} } } };
    trial.queue.push({ index: 1, item } as unknown as QueueEntry);
    const bins = (fixture.nativeElement as HTMLElement).querySelectorAll('[data-test-id=removeSerialNumber]');
    // querySelectorAll returns a static list, so buttons that vanish on the way don't disturb the
    // loop.
    for (const bin of bins) bin.dispatchEvent(new CustomEvent('buttonClick'));
    await fixture.whenStable();
    expect(pieces()).toEqual(['AA-0001', 'B-1']);
  });
});
