/*
 * Shows a map around the place of the active task. Without coordinates the template renders no
 * element, and the style for an empty host then takes the whole element out of the page, which its
 * minimum height would otherwise keep open.
 */
import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import type { Task } from '../../../core/entities/entity-types';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { LeafletTileLoaderService } from '../../../sync/transport/leaflet-tile-loader.service';
import { LayoutElementComponent } from '../layout-element.component';

/** Where the call is. */
@Component({
  selector: 'oxel-map-element',
  template: `
    @if (center(); as center) {
      <oxel-map-container height="100%">
        <oxel-map
          zoom="8"
          [attr.data-test-id]="elementTemplate().outputId"
          [center]="center"
          [loadLeafletTile]="loadTile()"
        />
      </oxel-map-container>
    }
  `,
  // On the grid it takes the cells that it was given.
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
      min-height: 180px;
    }

    oxel-map-container {
      position: absolute;
      inset: 0;
    }

    :host:empty {
      display: none;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapElementComponent extends LayoutElementComponent {
  private readonly entityData = inject(EntityDataService);
  /**
   * The template calls this and hands the result to the map.
   */
  protected readonly loadTile = inject(LeafletTileLoaderService).loadTile;

  private readonly call = this.follow(() => this.entityData.selectActive(this.context(), 'Task'));
  /** Latitude and longitude; nothing for a call whose place nobody knows. */
  protected readonly center = computed(() => {
    // Without a task both coordinates are undefined, which ends in null below.
    const { GeoY, GeoX }: Partial<Task> = this.call() ?? {};
    // Only zero or nothing for both counts as unknown. Latitude comes first. As a string, the same
    // place compares equal after a change of other fields, so the map gets no new centre.
    return GeoY || GeoX ? JSON.stringify([GeoY, GeoX]) : null;
  });
}
