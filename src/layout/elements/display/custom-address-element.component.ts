/*
 * Shows one address of the active record and starts the navigation to it on a tap. The
 * configuration names the entity and the address group. Record and group are joined in one
 * computed value, and both the text on the screen and the target of the tap are taken from it, so
 * the two cannot speak of different records. The row is left out while the text is empty or the
 * element is hidden.
 */
import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import { formatAddress, getCoordinates } from '../../../core/format/addresses';
import { NavigationService } from '../../../platform/plugins/launch-navigator/navigation.service';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { addressText } from './address-text';
import { DisplayElementComponent, type DisplayElementConfig } from './display-element.component';
import { DisplayItemComponent } from './display-item.component';

interface CustomAddressConfig extends DisplayElementConfig {
  readonly entity?: string;
  readonly addressGroup?: string;
  /** The part of the row that starts the navigation. */
  readonly navigationHandler?: string;
}

/** An address of a record; a tap leads there. */
@Component({
  selector: 'oxel-custom-address-element',
  imports: [DisplayItemComponent],
  template: `
    @if (text() && !isHidden()) {
      <oxel-display-item
        [elementTemplate]="elementTemplate()"
        [context]="context()"
        [label]="label()"
        [canBeTapped]="!belongsToEntry()"
        (action)="navigate()"
      >
        <oxel-text
          [textContent]="text()"
          [textType]="textType()"
          [color]="color()"
          [condensed]="condensed()"
        />
      </oxel-display-item>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomAddressElementComponent extends DisplayElementComponent<CustomAddressConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly navigation = inject(NavigationService);

  private readonly record = this.follow<EntityRecord | null>(() =>
    this.entityData.selectActive(this.context(), this.config().entity ?? ''),
  );
  private readonly address = computed(() => {
    const { entity = '', addressGroup: name = '' } = this.config();
    const record = this.record();
    // A record that is missing, or a group that the definitions do not know, gives null, and with
    // it an empty text, no row and no navigation.
    const group = record && this.definitions.getAddressGroups(entity)?.[name];
    return group ? { record, group, name } : null;
  });

  protected readonly text = computed(() => {
    const address = this.address();
    return address ? addressText(address.record, address.group, address.name) : '';
  });

  /** A tap opens the entry of a list as a whole, unless the workflow names the part that leads to the address. */
  protected readonly belongsToEntry = computed(
    () => this.context().sectionType === 'item' && !this.config().navigationHandler,
  );

  protected navigate(): void {
    const address = this.address();
    // The row gets the same condition through canBeTapped. Asked again here, the rule also holds
    // when navigate is called in some other way.
    if (!address || this.belongsToEntry()) return;
    const { x, y } = getCoordinates(address.record, address.group);
    // x is the longitude and y the latitude, the reverse of the order in which addressText prints
    // them. The promise is dropped on purpose with void: nothing here waits for the navigation.
    void this.navigation.jumpToNavigation(formatAddress(address.record, address.group), x, y);
  }
}
