import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { stubObservers } from '../../../../core/utility/functions/idle-observers.fixture';
import { firstValueFrom, type Observable } from 'rxjs';
import { TaskTrial } from '../../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ModalController } from '../../../../platform/overlays/modal-controller';
import { selectCurrentActivity } from '../../../../state/oxel/activity.selectors';
import { EncryptedSettings } from '../../../../storage/encrypted-settings';
import { ServiceCatalogModalComponent } from './service-catalog-modal.component';
import type { CatalogEntry } from './service-catalog-modal.service';

/** What the dialog's template works with. */
interface Catalog {
  readonly services$: Observable<readonly CatalogEntry[]>;
  handleAmountChangeEvent(entry: CatalogEntry, amount: number): Promise<void>;
}

it('changes the very booking whose amount it shows when a service is booked more than once', async () => {
  stubObservers();
  const trial = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: EncryptedSettings, useValue: { keep: async () => undefined } },
    { provide: AlertService, useValue: { yesNo: async () => true } },
    { provide: ModalController, useValue: {} },
  );
  const booking = { TaskNr: 17, ServiceNr: 1 };
  trial.hold('Task', { Nr: 17, Id: 'C-17' });
  trial.hold('SCService', { NR: 1, Name: 'Filter', ReportDurationConfig: 0 });
  trial.hold(
    'SCService2Call',
    { ...booking, NR: 1, PlannedAmount: 0 },
    { ...booking, NR: 2, PlannedAmount: 2 },
    { ...booking, NR: 3, PlannedAmount: 7 },
  );
  trial.reach();
  const fixture = TestBed.createComponent(ServiceCatalogModalComponent);
  fixture.componentRef.setInput('userTaskConfig', { allowNewServices: true, allowDeleteService: true });
  fixture.componentRef.setInput(
    'processGuid',
    trial.engine.store.selectSnapshot(selectCurrentActivity())!.parentGuid,
  );
  fixture.detectChanges();
  const catalog = fixture.componentInstance as unknown as Catalog;
  const shown = async () => (await firstValueFrom(catalog.services$))[0];
  const amounts = () => [1, 2, 3].map((nr) => trial.record('SCService2Call', nr)?.PlannedAmount);

  expect((await shown()).plannedAmount).toBe(2);
  await catalog.handleAmountChangeEvent(await shown(), 3);
  expect([(await shown()).plannedAmount, amounts()]).toEqual([3, [0, 3, 7]]);
  await catalog.handleAmountChangeEvent(await shown(), 0);
  expect([(await shown()).plannedAmount, amounts()]).toEqual([7, [0, 0, 7]]);
});
