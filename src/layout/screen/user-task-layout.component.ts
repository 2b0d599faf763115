import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  type OnChanges,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { isTruthy } from '../../core/utility/values/type-tests';
import type { UserTaskFinishedEvent } from '../../engine/hosting/user-task-base.component';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import { selectCurrentServiceTask } from '../../state/oxel/activity.selectors';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import type { UserTaskOutput } from '../../state/oxel/task-output';
import { UserTaskLayoutFormService } from '../form/user-task-layout-form.service';
import { CommunicationService } from '../messages/communication.service';
import type { ButtonMessagePayload, LayoutMessage } from '../messages/layout-message';
import { type LayoutContext, placeOf } from '../model/layout-context';
import type { LayoutFieldset, LayoutGrid, LayoutTemplate } from '../model/layout-template';
import { UpdateCallError } from '../writing/update-call-error';
import { UserTaskLayoutService } from '../writing/user-task-layout.service';
import { provideLayoutForm } from './provide-layout-form';
import { UserTaskFieldsetComponent } from './user-task-fieldset.component';
import { UserTaskSectionComponent } from './user-task-section.component';

/** The padding of the scrolling part, as CSS lengths, and what else it shows. */
export interface LayoutContentConfig {
  readonly contentPadding?: Readonly<Record<string, string>>;
  /** The arrow that points out more content below; it would lie over buttons at the end of rows. */
  readonly overflowIndicator?: boolean;
}

export interface LayoutFinishedEvent extends UserTaskFinishedEvent {
  readonly outputId: string;
  readonly output: UserTaskOutput;
}

/**
 * Draws a layout template, keeps its form and what its inputs report, and finishes the task with them. It never finishes
 * the activity itself: the screen around it does, with `userTaskFinished` or, whichever button it was,
 * `layoutButtonClick`.
 *
 * The screen may put content of its own in by the attributes `header`, `mainBefore`, `mainAfter`, `footer` and
 * `buttonGroup`.
 */
@Component({
  selector: 'oxel-user-task-layout',
  imports: [UserTaskFieldsetComponent, UserTaskSectionComponent],
  templateUrl: './user-task-layout.component.html',
  styleUrl: './user-task-layout.component.css',
  providers: [CommunicationService, provideLayoutForm()],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskLayoutComponent implements OnChanges {
  private readonly layoutForm = inject(UserTaskLayoutFormService);
  private readonly layoutService = inject(UserTaskLayoutService);
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  readonly layoutTemplate = input<LayoutTemplate | null>();
  readonly context = input.required<LayoutContext>();
  readonly contentConfig = input<LayoutContentConfig>();

  /** Every press of a button, whether it finishes the task or not. */
  readonly layoutButtonClick = output<LayoutFinishedEvent>();
  readonly userTaskFinished = output<LayoutFinishedEvent>();
  /** The form is new: its values can be filled in. */
  readonly setupFormTriggered = output<void>();

  /** The press that is being carried out. */
  private readonly press = signal<LayoutMessage | null>(null);
  /** The press that has finished the task. */
  private readonly lastPress = signal<LayoutMessage | null>(null);
  private readonly operation = inject(Store).selectSignal(selectCurrentServiceTask);
  private readonly drawing = signal(0);
  /** What the present drawing shows. */
  private drawn?: { readonly template: unknown; readonly place: string; readonly readonly?: boolean };

  protected readonly place = computed(() => placeOf(this.context()));
  protected readonly breakpoint = computed(() => this.layoutTemplate()?.breakpoints[0]);
  protected readonly flatFieldsets = computed(() => this.layoutTemplate()?.fieldsets);
  protected readonly header = computed(() => this.findSection('header'));
  protected readonly main = computed(() => this.findSection('main'));
  protected readonly item = computed(() => this.findSection('item'));
  protected readonly footer = computed(() =>
    this.breakpoint()?.sections.find(({ type }) => type === 'footer'),
  );

  readonly isUserTaskValid = this.layoutForm.isValid;

  /** Busy until the next screen is there: operations of the workflow may come before it. */
  private readonly pressedButton = computed(() => {
    const { readonly, parentGuid } = this.context();
    const isWaiting = readonly && this.operation()?.parentGuid === parentGuid;
    return (this.press() ?? (isWaiting ? this.lastPress() : null))?.sourceGuid;
  });

  protected readonly mergedContext = computed((): LayoutContext => {
    const context = this.context();
    return {
      ...context,
      readonly: context.readonly || this.press() !== null,
      pressedButton: this.pressedButton(),
      disableFinishTask: context.disableFinishTask || !this.isUserTaskValid(),
      grid: gridOf(this.breakpoint()) ?? context.grid,
      drawing: this.drawing(),
    };
  });

  constructor() {
    inject(CommunicationService)
      .getMessage()
      .pipe(takeUntilDestroyed())
      .subscribe((message) => this.handleButtonMessage(message));
  }

  /** A screen that is kept shows one activity after the other: each begins with nothing typed. */
  ngOnChanges(): void {
    const [template, place] = [this.layoutTemplate(), this.place()];
    const { readonly } = this.context();
    // After a break, say. A form that was made for looking lacks what had been typed before.
    const isOpenedAgain = this.drawn?.readonly && !readonly;
    if (this.drawn?.template === template && this.drawn?.place === place && !isOpenedAgain) return;
    this.drawn = { template, place, readonly };
    this.drawing.update((number) => number + 1);
    this.setupForm();
  }

  private setupForm(): void {
    this.press.set(null);
    this.lastPress.set(null);
    this.layoutForm.createFormGroup(this.drawnFieldsets(), this.context());
    this.setupFormTriggered.emit();
  }

  private handleButtonMessage(message: LayoutMessage): void {
    if (this.context().readonly || this.press()) return;
    const event = this.finishedEvent(message.payload);
    this.layoutButtonClick.emit(event);
    if (message.payload.finishesTask) void this.handleFinishingButton(message, event);
  }

  private async handleFinishingButton(press: LayoutMessage, event: LayoutFinishedEvent): Promise<void> {
    if (!this.isUserTaskValid()) return;
    this.press.set(press);
    this.lastPress.set(press);
    try {
      await this.layoutService.updateEntities(this.layoutForm.recordValues(), this.context());
      // Meanwhile the screen may have gone on to another activity; that one isn't finished.
      if (this.press() === press) this.userTaskFinished.emit(event);
    } catch (error) {
      if (!(error instanceof UpdateCallError)) throw error;
    } finally {
      if (this.press() === press) this.press.set(null);
    }
  }

  private finishedEvent({ outputId, config }: ButtonMessagePayload): LayoutFinishedEvent {
    return {
      outputId,
      query: this.questionOf(config.query),
      output: {
        Id: outputId,
        Type: 'UserTaskOutput',
        TriggerItemId: outputId,
        TriggerItemType: 'button',
        ...this.layoutForm.outputValues(),
      },
    };
  }

  /** A question that can't be filled is asked as it was written: it may be there to prevent harm. */
  private questionOf(query: WorkflowText | undefined): string | undefined {
    const { parentGuid } = this.context();
    if (!query || !parentGuid) return undefined;
    return this.mistakes.orElse(
      () => this.interpolation.getCustomTextValue(query, { parentGuid }),
      this.interpolation.getWorkflowLocalizationValue(query),
    );
  }

  /** Nobody can fill in what isn't drawn, so it asks for nothing. */
  private drawnFieldsets(): readonly LayoutFieldset[] {
    const sections = [this.header(), this.main(), this.footer(), this.item()].filter(isTruthy);
    return [...sections.flatMap(({ fieldsets }) => fieldsets), ...(this.flatFieldsets() ?? [])];
  }

  private findSection(type: string) {
    return this.flatFieldsets()
      ? undefined
      : this.breakpoint()?.sections.find((section) => section.type === type);
  }
}

function gridOf(breakpoint: Partial<LayoutGrid> | undefined): LayoutGrid | undefined {
  const { pageColumns, fieldsetColumns } = breakpoint ?? {};
  return pageColumns && fieldsetColumns ? { pageColumns, fieldsetColumns } : undefined;
}
