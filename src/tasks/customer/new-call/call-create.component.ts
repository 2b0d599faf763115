import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  effect,
  inject,
  linkedSignal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslocoPipe } from '@jsverse/transloco';
import { addDays } from 'date-fns';
import { filter, firstValueFrom, map } from 'rxjs';
import { todayAtMidnight } from '../../../core/dates/times-of-day';
import type { TaskType } from '../../../core/entities/entity-types';
import { parseJsonWithDates } from '../../../core/utility/records/json';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import type { FormValues } from '../../../layout/form/expression-values';
import { TypedValuesService } from '../../../layout/form/typed-values.service';
import { type LayoutContext, placeOf } from '../../../layout/model/layout-context';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { selectCurrentProcessGuid } from '../../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { ButtonWithSpinnerComponent } from '../../../widgets/forms/button-with-spinner.component';
import { GrowingFieldDirective } from '../../../widgets/forms/growing-field.directive';
import { titleScreen } from '../../../widgets/header/title-screen';
import { DurationFieldComponent } from '../../../work/pauses/form/duration-field.component';
import { MomentFieldComponent } from '../../../work/pauses/form/moment-field.component';
import { cityLine } from '../list/customer-address';
import { activeRecord } from '../parts/active-record';
import { callCreateOutput } from '../parts/call-create-output';
import { taskTypeLabel } from '../parts/task-type-label';
import { CreateCallService } from './create-call.service';
import { emptyNewCallForm, findContradiction, fromTodayOn, type NewCallForm } from './new-call-form';

interface CallCreateConfigs {
  /** Asked when the call is there; the next steps may depend on the answer. */
  readonly finishQuery?: WorkflowText;
}

const daysAhead = 365;
/** Under which it is kept. */
const formName = 'newCall';
/** The number of a call that the server has made, until the question about it is answered. */
const madeName = 'madeCall';

/** Enters a new call for the customer. */
@Component({
  selector: 'oxel-call-create',
  imports: [
    ButtonWithSpinnerComponent,
    DurationFieldComponent,
    GrowingFieldDirective,
    IonCheckbox,
    IonTextarea,
    MomentFieldComponent,
    TranslocoPipe,
  ],
  templateUrl: './call-create.component.html',
  styleUrl: './call-create.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallCreateComponent extends UserTaskBaseComponent<CallCreateConfigs> {
  private readonly entityData = inject(EntityDataService);
  private readonly createCallService = inject(CreateCallService);
  private readonly modals = inject(ModalController);
  private readonly texts = inject(InterpolationService);
  private readonly typedValues = inject(TypedValuesService);
  private readonly destroyed = inject(DestroyRef);

  protected readonly customer = activeRecord(this.parentGuid, 'Customer');
  protected readonly city = computed(() => cityLine(this.customer() ?? { Nr: 0 }));
  protected readonly contactPerson = computed(() => {
    const { Title, ContactPerson } = this.customer() ?? {};
    return [Title, ContactPerson].filter(Boolean).join(' ');
  });

  private readonly place = computed(
    (): LayoutContext => ({ activityGuid: this.currentActivity()?.guid, parentGuid: this.parentGuid() }),
    { equal: (one, other) => placeOf(one) === placeOf(other) },
  );
  /** Empty for each new call: the screen may be kept. What was filled in outlasts the application. */
  protected readonly form = linkedSignal({
    source: this.place,
    computation: (place) =>
      parseJsonWithDates<NewCallForm>(this.typedValues.find(place).fields[formName]) ??
      emptyNewCallForm(new Date()),
  });
  protected readonly minDate = computed(() => {
    this.currentActivity();
    return todayAtMidnight();
  });
  protected readonly maxDate = computed(() => addDays(this.minDate(), daysAhead));
  protected readonly contradiction = computed(() => findContradiction(this.form()));
  protected readonly commentCharsAllowed = 500;

  private readonly taskTypes = toSignal(this.createCallService.loadTaskTypes(), { initialValue: [] });
  protected readonly selectedTaskType = computed(
    () => this.taskTypes().find(({ Nr }) => Nr === this.form().taskTypeId) ?? this.taskTypes().at(0),
  );

  protected readonly labelOf = taskTypeLabel;

  protected readonly isSending = busySignal();

  constructor() {
    super();
    titleScreen(this.currentActivity, 'call_create_header_title');
    // The application ended at the question: the call is there, and a second one would be made of an empty form.
    effect(() => {
      const made = this.typedValues.find(this.place()).fields[madeName];
      if (typeof made === 'number') void untracked(() => this.beforeFinishTask(made));
    });
  }

  protected change(changes: Partial<NewCallForm>): void {
    this.fill({ ...this.form(), ...changes });
  }

  protected async showSelectTaskTypeModal(): Promise<void> {
    const { SelectTaskTypeModalComponent: component } = await import('./select-task-type-modal.component');
    const componentProps = { currentTaskType: this.selectedTaskType() };
    const modal = await this.modals.create({ component, componentProps, cssClass: 'sheet' });
    await modal.present();
    const { data } = await modal.onDidDismiss<TaskType>();
    if (data) this.change({ taskTypeId: data.Nr });
  }

  protected onSubmitCreateCall(submit: Event): Promise<void> {
    submit.preventDefault();
    return this.isSending.during(() => this.create());
  }

  protected cancelCallCreation(): void {
    this.typedValues.forget(this.place());
    this.finishTask();
  }

  private async create(): Promise<void> {
    this.change(fromTodayOn(this.form(), new Date()));
    if (this.contradiction()) return;
    const place = this.place();
    const result = await this.createCallService.createCall({
      ...this.form(),
      customerNr: this.customer()?.Nr ?? this.findCustomerNr(),
      taskTypeId: this.selectedTaskType()?.Nr,
    });
    // Who has closed the form meanwhile is at other work.
    if (!result.success || place !== this.place()) return;
    this.fill(emptyNewCallForm(new Date()));
    if (result.taskId) await this.beforeFinishTask(result.taskId);
  }

  /** After a restart the customer's record is loaded anew. */
  private findCustomerNr(): number | undefined {
    return Number(this.entityData.getMeantId({ parentGuid: this.parentGuid() }, 'Customer')) || undefined;
  }

  private fill(form: NewCallForm): void {
    this.form.set(form);
    this.keep({ [formName]: JSON.stringify(form) });
  }

  private keep(fields: FormValues): void {
    this.typedValues.keep(this.place(), { fields, records: {} });
  }

  private async beforeFinishTask(callNr: number): Promise<void> {
    const { finishQuery } = this.configs() ?? {};
    const isAsked = Array.isArray(finishQuery) && finishQuery.length > 0;
    this.keep({ [madeName]: callNr });
    if (!(await this.isShownAgain())) return;
    const isAgreed = !isAsked || (await this.ask(this.render(finishQuery)));
    this.keep({ [madeName]: undefined });
    this.finishTask(callCreateOutput(callNr, isAgreed ? 'yes_button' : 'no_button'));
  }

  /** An urgent call may have come while the office answered: there the question would be about the wrong one. */
  private isShownAgain(): Promise<boolean> {
    const isShown = this.store.select(selectCurrentProcessGuid()).pipe(
      map((shown) => shown === this.parentGuid()),
      filter(Boolean),
      takeUntilDestroyed(this.destroyed),
    );
    return firstValueFrom(isShown, { defaultValue: false });
  }

  private render(query: WorkflowText): string {
    return this.texts.getCustomTextValue(query, { parentGuid: this.parentGuid() });
  }
}
