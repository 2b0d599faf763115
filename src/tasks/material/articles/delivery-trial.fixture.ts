import { importProvidersFrom, type Provider, provideZonelessChangeDetection, type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { provideStates } from '@ngxs/store';
import type { PurchasePackage, Task } from '../../../core/entities/entity-types';
import { stubObservers } from '../../../core/utility/functions/idle-observers.fixture';
import type { HostedScreen } from '../../../engine/hosting/activity-announcement';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { PopoverController } from '../../../platform/overlays/popover-controller';
import { CallProcessState } from '../../../state/call-process/call-process.state';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import type { WorkflowConfigs } from '../../../state/oxel/definitions/workflow-definitions';

/** Call 17 delivers purchase 1. Its screens are tried with the real stores; what they say and ask is noted. */
export class DeliveryTrial {
  /** The texts of toasts, with their colours. */
  readonly told: unknown[] = [];
  /** What the next question is answered with, or the next list of choices closed with. */
  answer: unknown = null;
  readonly asked: unknown[] = [];
  readonly tasks: TaskTrial;

  constructor(...providers: Provider[]) {
    stubObservers();
    const overlays = {
      create: async ({ componentProps }: { componentProps: unknown }) => ({
        present: async () => void this.asked.push(componentProps),
        onDidDismiss: async () => ({ data: this.answer }),
      }),
      dismiss: vi.fn(),
    };
    this.tasks = new TaskTrial(
      provideZonelessChangeDetection(),
      provideStates([CallProcessState]),
      importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
      { provide: PopoverController, useValue: overlays },
      { provide: ModalController, useValue: overlays },
      { provide: AlertService, useValue: { yesNo: async () => this.answer === true } },
      {
        provide: ToastNotificationService,
        useValue: {
          showToast: async (text: string | { key: string }, { color }: { color: string }) =>
            void this.told.push([typeof text === 'string' ? text : text.key, color]),
        },
      },
      ...providers,
    );
    this.tasks.hold('Purchase', { NR: 1 }, { NR: 2 });
    this.tasks.hold(
      'Task2Purchase',
      { NR: 1, TaskNr: 17, PurchaseNr: 1 },
      { NR: 2, TaskNr: 18, PurchaseNr: 2 },
    );
    this.tasks.hold('ArticleType', { NR: 1, Name: 'Dairy' }, { NR: 2, Name: 'Empties', CanBeReturned: true });
    this.tasks.hold(
      'PurchaseArticle',
      { NR: 1, ID: 'MILK', Name: 'Milk', ArticleType_Nr: 1 },
      { NR: 2, ID: 'CRATE', Name: 'Crate', ArticleType_Nr: 2 },
    );
  }

  /** Numbered from 1 on; of purchase 1 and of the first article unless they say otherwise. */
  deliver(...packages: readonly Partial<PurchasePackage>[]): this {
    const whole = packages.map((fields, at) => ({ NR: at + 1, PurchaseNr: 1, Article_Nr: 1, ...fields }));
    this.tasks.hold('PurchasePackage', ...whole);
    return this;
  }

  reach(configs: object = {}, call: Partial<Task> = {}): this {
    this.tasks.hold('Task', { Nr: 17, ...call });
    this.tasks.engine.store.dispatch(new SetActive('Task', 17));
    this.tasks.reach(configs as WorkflowConfigs);
    return this;
  }

  async open<Screen extends HostedScreen>(screen: Type<Screen>): Promise<ComponentFixture<Screen>> {
    const fixture = TestBed.createComponent(screen);
    const { guid, parentGuid } = this.tasks.engine.store.selectSnapshot(selectCurrentActivity())!;
    fixture.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'screen' });
    await settle(fixture);
    return fixture;
  }

  package(nr: number): PurchasePackage | null {
    return this.tasks.record('PurchasePackage', nr);
  }
}

export async function settle(fixture: ComponentFixture<unknown>): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
}

/** Calls a member of the screen as its template does. */
export async function act<Result>(
  fixture: ComponentFixture<unknown>,
  name: string,
  ...input: unknown[]
): Promise<Result> {
  const screen = fixture.componentInstance as Record<string, (...input: unknown[]) => Result>;
  const result = await screen[name](...input);
  await settle(fixture);
  return result;
}
