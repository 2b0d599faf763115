import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskLayoutFormService } from '../form/user-task-layout-form.service';
import type { LayoutContext } from '../model/layout-context';
import type { LayoutFieldset } from '../model/layout-template';
import { getLayoutGridItemStyle, getLayoutGridStyle } from './layout-grid-style';
import { UserTaskElementComponent } from './user-task-element.component';

const firstDrawn = 16;
const drawnPerFrame = 16;

/** Elements that belong together: a row of buttons, details that may fold up, or a plain block. */
@Component({
  selector: 'oxel-user-task-fieldset',
  imports: [NgTemplateOutlet, TranslocoPipe, UserTaskElementComponent],
  templateUrl: './user-task-fieldset.component.html',
  styleUrl: './user-task-fieldset.component.css',
  host: { '[class.away]': 'isHidden()', '[class.prefixed]': 'isPrefixed()' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskFieldsetComponent {
  private readonly layoutForm = inject(UserTaskLayoutFormService);

  readonly fieldset = input.required<LayoutFieldset>();
  readonly context = input.required<LayoutContext>();

  protected readonly config = computed(() => this.fieldset().config);
  private readonly drawing = computed(() => this.context().drawing);
  /** Exactly one: its elements stand and fall with it. */
  protected readonly drawings = computed(() => [{ number: this.drawing() }]);

  protected readonly isHidden = computed(() => this.layoutForm.isHidden(this.fieldset()));

  protected readonly fieldsetContext = computed((): LayoutContext => ({
    ...this.context(),
    fieldsetConfig: this.config(),
    fieldsetType: this.fieldset().type,
  }));

  /** Opens by itself where something in it is missing: nobody would find what holds up the task. */
  private readonly mustOpen = linkedSignal({ source: this.drawing, computation: () => false });
  protected readonly isExpanded = computed(() => this.config().initialExpand !== false || this.mustOpen());

  protected readonly isPrefixed = computed(
    () => Boolean(this.config().prefixed) && this.context().sectionType !== 'item',
  );
  protected readonly gridColumns = computed(() => {
    const { ignoreLayoutGrid = true } = this.config();
    return ignoreLayoutGrid ? null : getLayoutGridStyle(this.context().grid);
  });
  protected readonly getLayoutGridItemStyle = getLayoutGridItemStyle;

  /** A screenful at once, the others while it is looked at: a long form is there as soon as a short one. */
  private readonly drawnCount = linkedSignal({ source: this.drawing, computation: () => firstDrawn });
  protected readonly drawnElements = computed(() => this.fieldset().elements.slice(0, this.drawnCount()));

  constructor() {
    effect((onCleanup) => {
      if (this.drawnCount() >= this.fieldset().elements.length) return;
      const frame = requestAnimationFrame(() => this.drawnCount.update((count) => count + drawnPerFrame));
      onCleanup(() => cancelAnimationFrame(frame));
    });
    effect(() => {
      // Once open it stays: it would close under the hands of who fills it in.
      if (this.layoutForm.isWrongIn(this.fieldset().elements)) this.mustOpen.set(true);
    });
  }
}
