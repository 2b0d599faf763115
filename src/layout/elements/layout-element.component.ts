import {
  computed,
  DestroyRef,
  Directive,
  inject,
  input,
  type OnInit,
  type Signal,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer, map, type Observable, of } from 'rxjs';
import { unescapeEntities } from '../../core/utility/values/unescape-entities';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { UserTaskLayoutFormService } from '../form/user-task-layout-form.service';
import type { LayoutContext } from '../model/layout-context';
import type { ElementConfig, ElementTemplate } from '../model/layout-template';

/**
 * What every element of a layout stands on. Its template and the records it speaks of never change while it stands: for
 * another screen there are other elements. So it follows its texts from its first drawing to its end.
 */
@Directive()
export abstract class LayoutElementComponent<Config extends ElementConfig = ElementConfig> implements OnInit {
  private readonly interpolation = inject(InterpolationService);
  protected readonly destroyed = inject(DestroyRef);
  /** None around an element that a screen shows by itself. */
  protected readonly layoutForm = inject(UserTaskLayoutFormService, { optional: true });
  private readonly beginnings: (() => void)[] = [];

  readonly elementTemplate = input.required<ElementTemplate<Config>>();
  readonly context = input.required<LayoutContext>();
  readonly lastInFieldset = input(false);

  protected readonly config = computed(() => this.elementTemplate().config);
  protected readonly fieldsetConfig = computed(() => this.context().fieldsetConfig ?? {});

  protected readonly isHidden: Signal<boolean> = computed(
    () => this.layoutForm?.isHidden(this.elementTemplate()) ?? false,
  );
  protected readonly label = this.followText((config) => config.label);

  ngOnInit(): void {
    for (const begin of this.beginnings) begin();
  }

  /** The latest value of a stream that is opened once the element has its template and its place. */
  protected follow<Value>(open: () => Observable<Value>): Signal<Value | undefined> {
    const latest = signal<Value | undefined>(undefined);
    this.beginnings.push(() =>
      defer(open)
        .pipe(takeUntilDestroyed(this.destroyed))
        .subscribe((value) => latest.set(value)),
    );
    return latest.asReadonly();
  }

  /** A text of the layout in the user's language, filled from the process alone unless it says from where. */
  protected followText(
    textIn: (config: Config) => WorkflowText | undefined,
    placeIn: (context: LayoutContext) => EntitySelectorContext = ({ parentGuid }) => ({ parentGuid }),
  ): Signal<string | undefined> {
    return this.follow(() => this.selectText(textIn(this.config()), placeIn(this.context())));
  }

  protected selectText(
    text: WorkflowText | undefined,
    place: EntitySelectorContext,
  ): Observable<string | undefined> {
    const shown = this.elementTemplate().isFilled
      ? of(this.interpolation.getWorkflowLocalizationValue(text))
      : this.interpolation.selectCustomTextValue(text, place);
    return shown.pipe(map(unescapeEntities));
  }
}
