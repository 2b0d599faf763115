/*
 * Looks up the component class for the element's type and has Angular's outlet create it, with the
 * template, the context and the flag for the last element as inputs. Another class makes the
 * outlet create a new component; while the class stays, only the inputs are updated.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { componentOf } from '../elements/element-table';
import type { LayoutContext } from '../model/layout-context';
import type { ElementTemplate } from '../model/layout-template';

/** Puts the component of an element's type in its place. */
@Component({
  selector: 'oxel-user-task-element',
  imports: [NgComponentOutlet],
  template: `
    <ng-container
      *ngComponentOutlet="
        component();
        inputs: { elementTemplate: element(), context: context(), lastInFieldset: lastInFieldset() }
      "
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskElementComponent {
  readonly element = input.required<ElementTemplate>();
  readonly context = input.required<LayoutContext>();
  readonly lastInFieldset = input(false);

  protected readonly component = computed(() => componentOf(this.element().type));
}
