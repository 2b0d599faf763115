import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { LayoutContext } from '../../model/layout-context';
import type { ElementTemplate } from '../../model/layout-template';
import { CustomAddressElementComponent } from './custom-address-element.component';

/** Where the call is. The address stands in for the map, which isn't drawn yet. */
@Component({
  selector: 'oxel-map-element',
  imports: [CustomAddressElementComponent],
  template: `<oxel-custom-address-element [elementTemplate]="address()" [context]="context()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapElementComponent {
  readonly elementTemplate = input.required<ElementTemplate>();
  readonly context = input.required<LayoutContext>();
  readonly lastInFieldset = input(false);

  protected readonly address = computed(() => ({
    ...this.elementTemplate(),
    config: {
      entity: 'Task',
      addressGroup: 'CustomerAddress',
      prefixIcon: 'pin',
      navigationHandler: 'prefix',
    },
  }));
}
