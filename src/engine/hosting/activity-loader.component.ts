import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  ErrorHandler,
  inject,
  Injector,
  input,
  output,
  type Type,
  untracked,
  viewChild,
  ViewContainerRef,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { isUuid } from '../../core/utility/values/uuid';
import { MissingFiles } from '../../platform/device/missing-files';
import { focusScreen } from '../../platform/focus/focus-screen';
import type { ActivityRef } from '../../state/oxel/activity-ref';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { walkUp } from '../../state/oxel/process-chain';
import type { HostedScreen } from './activity-announcement';
import { ignoreTaps } from './ignore-taps';
import { UserTaskLoader } from './user-task-loader';

interface View {
  readonly implName: string;
  readonly line: string;
  readonly element: HTMLElement;
  readonly ref: ComponentRef<HostedScreen>;
}

/** Of all lines of work, in one loader. */
const keptScreens = 6;

/**
 * Shows the screen of an activity. The screen before it stays alive behind it, so that a workflow can alternate
 * between two screens without building them anew. So do those of the other lines of work that the side menu leads to.
 */
@Component({
  selector: 'oxel-activity-loader',
  template: '<ng-container #screens />',
  styles: `
    oxel-activity-loader,
    oxel-activity-loader > * {
      display: block;
      height: 100%;
    }
  `,
  // The screens are created at run time and don't carry the mark of this component's own elements.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActivityLoaderComponent {
  private readonly store = inject(Store);
  private readonly userTaskLoader = inject(UserTaskLoader);
  private readonly missingFiles = inject(MissingFiles);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly inTurn = oneAfterAnother();

  readonly activityInstance = input<ActivityRef | null>();
  /** The process that the host shows. */
  readonly parentGuid = input<string | null>();
  /** False while the host shows another of its loaders. */
  readonly isVisible = input(true);
  readonly shown = output();

  private readonly screens = viewChild.required('screens', { read: ViewContainerRef });
  /** In the order in which they were shown last: the present one stands at the end. */
  private views: readonly View[] = [];
  /** Its screen did not come: what was never opened may have to be fetched. */
  private missing: ActivityRef | null = null;

  /** Nothing while the loader is hidden: a stepper creates a screen only for steps that are looked at. */
  private readonly wanted = computed(() => (this.isVisible() ? (this.activityInstance() ?? null) : null), {
    equal: (a, b) => a?.guid === b?.guid,
  });

  constructor() {
    effect(() => this.attachCurrent(this.isVisible()));
    effect(() => {
      const activity = this.wanted();
      // A call activity has no process to show before it has started one.
      if (activity && isUuid(activity.guid)) untracked(() => this.load(activity));
    });
    this.missingFiles.askAgain.pipe(takeUntilDestroyed()).subscribe(() => this.loadMissing());
  }

  /** False when the screen that is shown keeps the technician. */
  async leave(): Promise<boolean> {
    return (await this.views.at(-1)?.ref.instance.leave?.()) ?? true;
  }

  /** In the order of the activities, however long the code of each screen takes to arrive. */
  private load(activity: ActivityRef): void {
    const isCircular = activity.guid === this.parentGuid();
    const last = this.views.at(-1);
    // Until the next one comes it would take the records of another line of work for its own.
    if (last && last.line !== this.lineOf(activity)) last.ref.changeDetectorRef.detach();
    this.inTurn(() => this.show(activity, isCircular)).catch((error) => {
      this.missing = activity;
      this.attachCurrent(this.isVisible());
      this.errorHandler.handleError(error);
    });
  }

  private loadMissing(): void {
    const { missing } = this;
    this.missing = null;
    if (missing && missing.guid === this.wanted()?.guid) this.load(missing);
  }

  private async show(activity: ActivityRef, isCircular: boolean): Promise<void> {
    if (isCircular) throw new Error('circular structure detected');
    const component = await this.userTaskLoader.getComponentFactory(activity.impl ?? '');
    if (this.destroyRef.destroyed) return;
    const view = this.findView(activity) ?? this.createView(activity, component);
    const { guid, parentGuid } = activity;
    ignoreTaps(this.element);
    view.ref.setInput('currentActivity', { guid, parentGuid, impl: view.implName });
    this.switchTo(view);
    // With its title, which it gives the page only now.
    afterNextRender(() => focusScreen(view.element), { injector: this.injector });
    this.shown.emit();
  }

  private findView(activity: ActivityRef): View | undefined {
    const line = this.lineOf(activity);
    return this.views.find((view) => view.implName === activity.impl && view.line === line);
  }

  private createView(activity: ActivityRef, component: Type<HostedScreen>): View {
    const { impl = '', id } = activity;
    const line = this.lineOf(activity);
    this.makeRoom(line);
    const ref = this.screens().createComponent(component);
    const element: HTMLElement = ref.location.nativeElement;
    element.setAttribute('data-test-id', id);
    return { implName: impl, line, element, ref };
  }

  /**
   * The line of work that the activity belongs to, such as a side line of an urgent call. It is the same one when it is
   * opened again.
   */
  private lineOf({ parentGuid }: ActivityRef): string {
    return walkUp(this.store.selectSnapshot(selectInstances), parentGuid)
      .map(({ id, triggerEventId }) => `${id} ${triggerEventId}`)
      .join();
  }

  private makeRoom(line: string): void {
    const longAgo = this.views.filter((view) => view.line === line).slice(0, -1);
    const kept = this.views.filter((view) => !longAgo.includes(view)).slice(1 - keptScreens);
    for (const view of this.views) if (!kept.includes(view)) view.ref.destroy();
    this.views = kept;
  }

  private switchTo(view: View): void {
    const last = this.views.at(-1);
    if (last && last !== view) {
      last.element.classList.add('ion-page-hidden');
      last.ref.changeDetectorRef.detach();
    }
    this.views = [...this.views.filter((other) => other !== view), view];
    view.element.classList.remove('ion-page-hidden');
    this.attachCurrent(untracked(this.isVisible));
  }

  /** A screen that nobody sees isn't drawn; it keeps its state. */
  private attachCurrent(isVisible: boolean): void {
    const detector = this.views.at(-1)?.ref.changeDetectorRef;
    if (isVisible) detector?.reattach();
    else detector?.detach();
  }
}
