import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { map, switchMap } from 'rxjs';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { LeafletTileLoaderService } from '../../../sync/transport/leaflet-tile-loader.service';
import { titleScreen } from '../../../widgets/header/title-screen';

/** Where the calls of a tour are, and below what the workflow lays out. */
@Component({
  selector: 'oxel-tour-details',
  imports: [AsyncPipe, UserTaskLayoutComponent],
  template: `
    @if (layoutContext(); as context) {
      <oxel-map-container [isBackground]="true">
        <oxel-map [locations]="(locations | async) ?? []" [loadLeafletTile]="loadTile()" />
      </oxel-map-container>
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        [contentConfig]="{ contentPadding }"
        (userTaskFinished)="handleUserTaskFinished($event)"
      />
    }
  `,
  styleUrl: './tour-details.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourDetailsComponent extends LayoutTaskComponent {
  private readonly entityData = inject(EntityDataService);
  protected readonly loadTile = inject(LeafletTileLoaderService).loadTile;

  /** Latitude and longitude. A call whose place nobody knows would draw the map out to the equator. */
  protected readonly locations = toObservable(this.parentGuid).pipe(
    switchMap((parentGuid) => this.entityData.selectActive({ parentGuid }, 'TourData')),
    map((tour) => ({ selectedEntityName: 'TourData', selectedEntityId: tour?.Nr })),
    switchMap((ofTour) => this.entityData.selectEntitiesByContext(ofTour, 'Task')),
    map((calls) => calls.filter(({ GeoX, GeoY }) => GeoX || GeoY).map(({ GeoX, GeoY }) => [GeoY, GeoX])),
  );

  protected readonly contentPadding = {
    paddingTop: '0',
    paddingRight: 'var(--size-L)',
    paddingLeft: 'var(--size-L)',
  };

  constructor() {
    super();
    titleScreen(this.currentActivity, 'global_label_tour');
  }
}
