import { computed, Directive, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { selectActivityView } from '../../state/oxel/activity.selectors';
import type { ActivityView } from '../../state/oxel/activity-view';
import type { WorkflowConfigs } from '../../state/oxel/definitions/workflow-definitions';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import { findActivity, InstanceState } from '../../state/oxel/instances';
import { FinishActivity } from '../../state/oxel/oxel-engine.actions';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import type { TaskOutput, UserTaskOutput } from '../../state/oxel/task-output';
import type { ActivityAnnouncement, HostedScreen } from './activity-announcement';
import { selectSignalFor } from './select-signal-for';

/** The activity as its screen sees it; only the guids are there while the engine doesn't know it. */
export type UserActivity<Configs extends object = WorkflowConfigs> = Partial<ActivityView<Configs>> &
  Pick<ActivityAnnouncement, 'guid' | 'parentGuid'>;

/** A button as a workflow configures it. */
export interface FinishingButton {
  readonly outputId: string;
  /** `query` is asked before the task is finished. */
  readonly config?: { readonly query?: WorkflowText };
}

export interface UserTaskFinishedEvent {
  readonly output: TaskOutput;
  /** Asked as it stands before the task is finished. */
  readonly query?: string;
}

/**
 * What the screen of every user task stands on: it knows its activity and finishes it. `Configs` is the shape of the
 * options that the workflow gives the screen.
 */
@Directive()
export abstract class UserTaskBaseComponent<
  Configs extends object = WorkflowConfigs,
> implements HostedScreen {
  protected readonly store = inject(Store);
  private readonly alerts = inject(AlertService);
  private readonly interpolation = inject(InterpolationService);

  readonly currentActivity = input<ActivityAnnouncement>();

  /** The process that the activity belongs to: the context of records and texts. */
  readonly parentGuid = computed(() => this.currentActivity()?.parentGuid ?? '');

  private readonly view = selectSignalFor(this.store, this.currentActivity, (activity) =>
    selectActivityView(activity?.guid ?? '', activity?.parentGuid),
  );

  /**
   * Null until the screen is given its activity. An equal view isn't passed on: it would draw layouts anew. An event
   * may take the activity out of the engine; the screen then stays as it is until the next one comes.
   */
  readonly oxelActivity = linkedSignal<UserActivity<Configs> | null, UserActivity<Configs> | null>({
    source: () => this.toUserActivity(),
    computation: (activity, previous) => {
      const last = previous?.value;
      const isGone = activity && last && activity.guid === last.guid && !activity.id;
      return isGone ? { ...last, readOnly: true, contentLocked: true } : activity;
    },
    equal: haveSameText,
  }).asReadonly();

  /** Until a later step locks what this one holds, whoever looks back may still correct it. */
  protected readonly isLocked = computed(() => this.oxelActivity()?.contentLocked ?? true);

  readonly configs = computed(() => this.oxelActivity()?.configs ?? null, { equal: haveSameText });

  /** Finishes with the output of a button, after the question if there is one. */
  setOutput(outputId: string, question = ''): void {
    const output = buttonOutput(outputId);
    if (question) void this.presentButtonQuery(output, question);
    else this.finishTask(output);
  }

  handleFooterButtonClick({ outputId, config }: FinishingButton): void {
    const parentGuid = this.parentGuid();
    const isAsked = config?.query && parentGuid;
    this.setOutput(
      outputId,
      isAsked ? this.interpolation.getCustomTextValue(config.query, { parentGuid }) : '',
    );
  }

  /** @param before what the screen must have done before its task is finished, such as saving */
  async handleUserTaskFinished(
    { output, query }: Partial<UserTaskFinishedEvent>,
    before?: () => unknown,
  ): Promise<void> {
    const activity = this.currentActivity();
    if (query && !(await this.ask(query))) return;
    await before?.();
    this.finish(activity, output);
  }

  presentButtonQuery(output: TaskOutput, question: string): Promise<void> {
    return this.handleUserTaskFinished({ output, query: question });
  }

  /** @param activeId the record that was chosen on the screen */
  finishTask(output?: TaskOutput, activeId?: EntityId | null): void {
    this.finish(this.currentActivity(), output, activeId);
  }

  /**
   * The activity is the one that was on the screen when the user decided: a timer may have brought the next one
   * while a question was open.
   */
  private finish(
    activity: ActivityAnnouncement | undefined,
    output?: TaskOutput,
    activeId?: EntityId | null,
  ): void {
    if (activity && !this.isFinished(activity))
      this.store.dispatch(new FinishActivity(activity.guid, output, activeId));
  }

  /** Until the next screen is there. */
  private isFinished({ guid }: ActivityAnnouncement): boolean {
    const instances = this.store.selectSnapshot(selectInstances);
    return findActivity(instances, guid)?.state === InstanceState.COMPLETED;
  }

  protected ask(question: string): Promise<boolean> {
    return this.alerts.yesNo(question, { noTranslation: true });
  }

  private toUserActivity(): UserActivity<Configs> | null {
    const activity = this.currentActivity();
    if (!activity) return null;
    const { guid, parentGuid } = activity;
    return { ...(this.view() as ActivityView<Configs> | null), guid, parentGuid };
  }
}

function buttonOutput(outputId: string): UserTaskOutput {
  return { Id: outputId, Type: 'UserTaskOutput', TriggerItemId: outputId, TriggerItemType: 'button' };
}

function haveSameText(a: unknown, b: unknown): boolean {
  return a === b || JSON.stringify(a) === JSON.stringify(b);
}
