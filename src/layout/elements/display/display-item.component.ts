import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  input,
  output,
} from '@angular/core';
import type { LayoutContext } from '../../model/layout-context';
import type { ElementConfig, ElementTemplate } from '../../model/layout-template';

interface DisplayItemConfig extends ElementConfig {
  readonly suffixIcon?: string;
  readonly navigationHandler?: string;
}

/** The row that every element which only shows something stands in: symbol, label and value. */
@Component({
  selector: 'oxel-display-item',
  template: `
    <oxel-item
      [testId]="elementTemplate().outputId"
      [icon]="config().prefixIcon || undefined"
      [suffixIcon]="config().suffixIcon || (isSuffixTapped() ? 'navigate-circle-outline' : undefined)"
      [condensed]="condensed() ?? !!fieldset().condensed"
      [prefixed]="isInList() && !!fieldset().prefixed"
      [internal]="!isInList()"
      [enablePrimaryAction]="canBeTapped()"
      [primaryActionTrigger]="config().navigationHandler || 'default'"
      [enableSecondaryAction]="isSuffixTapped()"
      (primaryAction)="act($event)"
    >
      @if (label()) {
        <oxel-label
          slot="label"
          [internal]="true"
          [condensed]="true"
          [prefixed]="!!config().prefixIcon || (isInList() && !!fieldset().prefixed)"
          [textContent]="label()"
        />
      }
      <ng-content />
    </oxel-item>
  `,
  styleUrl: './display-item.component.css',
  host: {
    '[class.hanging]': '!isInList() && !!config().prefixIcon',
    '[class.selectable]': '!isInList()',
  },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DisplayItemComponent {
  readonly elementTemplate = input.required<ElementTemplate<DisplayItemConfig>>();
  readonly context = input.required<LayoutContext>();
  readonly label = input<string>();
  /** Stands in place of what the fieldset says. */
  readonly condensed = input<boolean>();
  readonly canBeTapped = input(false);
  /** Named unlike the event inside, which bubbles out of the row and would be heard as well. */
  readonly action = output<void>();

  protected readonly config = computed(() => this.elementTemplate().config);
  /** A row of a list has the sides of a page of its own. */
  protected readonly isInList = computed(() => this.context().sectionType === 'item');
  protected readonly fieldset = computed(() => this.context().fieldsetConfig ?? {});
  protected readonly isSuffixTapped = computed(
    () => this.canBeTapped() && this.config().navigationHandler === 'suffix',
  );

  /** One tap does one thing: the entry of a list around the row is neither opened nor ticked. */
  protected act(action: Event): void {
    if (!this.canBeTapped()) return;
    const { detail: click } = action as CustomEvent<MouseEvent>;
    action.stopPropagation();
    click.stopPropagation();
    // A box around it takes a tap on its words for itself.
    click.preventDefault();
    this.action.emit();
  }
}
