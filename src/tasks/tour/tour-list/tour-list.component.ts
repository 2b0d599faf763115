import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { map } from 'rxjs';
import type { TourData } from '../../../core/entities/entity-types';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import type { LayoutContext } from '../../../layout/model/layout-context';
import { readLayoutTemplate } from '../../../layout/model/read-layout-template';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { SetActive } from '../../../state/entities/entities.actions';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { titleScreen } from '../../../widgets/header/title-screen';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { finishedTours } from './finished-tours';

/** The tours that are over: the steps after it speak of the one that was chosen. */
@Component({
  selector: 'oxel-tour-list',
  imports: [InfiniteListComponent, UserTaskLayoutComponent],
  template: `
    <oxel-infinite-list
      noItemsTranslation="tour_list_no_tours_text"
      [items$]="tours"
      [minimalItemHeight]="80"
      [trackByFn]="numberOf"
    >
      <ng-template #itemTemplate let-tour>
        <oxel-item
          divider="full"
          [internal]="true"
          [enablePrimaryAction]="true"
          (primaryAction)="selectTour(tour)"
        >
          <oxel-user-task-layout [layoutTemplate]="layoutTemplate()" [context]="contextOf(tour)" />
        </oxel-item>
      </ng-template>
    </oxel-infinite-list>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden auto;
      height: 100%;
      background: var(--look-paper);
    }

    oxel-infinite-list {
      max-width: var(--look-page-widest);
      margin: 0 auto;
    }

    /* Its sides belong to what can be tapped. */
    oxel-item {
      --oxel-item-padding-top: 0;
      --oxel-item-padding-bottom: 0;
      --oxel-item-content-margin-right: 0;
    }

    oxel-user-task-layout {
      height: auto;
      padding: var(--size-L) var(--size-L) var(--size-L) 0;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourListComponent extends UserTaskBaseComponent {
  protected readonly tours = inject(EntityDataService)
    .selectAllEntityItems('TourData')
    .pipe(map(finishedTours));
  protected readonly numberOf = (_: number, { Nr }: TourData) => Nr;
  protected readonly layoutTemplate = computed(() =>
    readLayoutTemplate(this.oxelActivity()?.layoutTemplates?.['tourListItem']),
  );

  constructor() {
    super();
    titleScreen(this.currentActivity, 'global_label_tour');
  }

  protected contextOf({ Nr }: TourData): LayoutContext {
    return { selectedEntityName: 'TourData', selectedEntityId: Nr, parentGuid: this.parentGuid() };
  }

  protected selectTour({ Nr }: TourData): void {
    // The first of two quick taps has left the list already.
    if (this.oxelActivity()?.readOnly) return;
    this.store.dispatch(new SetActive('TourData', Nr, this.parentGuid()));
    this.finishTask();
  }
}
