import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { combineLatest, distinctUntilChanged, map, of, switchMap } from 'rxjs';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { DataTableComponent } from '../../../widgets/data-table/data-table.component';
import type { ElementConfig } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';
import { isBooked, materialTable, rowOf, serviceTable } from './booked-tables';

interface TableConfig extends ElementConfig {
  /** A translation key. */
  readonly title?: string;
  readonly columns?: readonly {
    readonly materialTableColumn?: string;
    readonly serviceTableColumn?: string;
  }[];
}

/** The materials or the services that were booked on the call. Which of them, its columns say. */
@Component({
  selector: 'oxel-table',
  imports: [DataTableComponent],
  template: `
    @if (table(); as table) {
      <oxel-data-table
        [columns]="columns()"
        [items]="rows() ?? []"
        [title]="config().title"
        [noItemsLabel]="table.noItemsLabel"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      margin-inline-start: calc(-1 * var(--layout-indent, 0px));
      padding-block: 6px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TableComponent extends LayoutElementComponent<TableConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly localization = inject(LocalizationService);

  protected readonly table = computed(() => {
    const [first] = this.config().columns ?? [];
    if (first?.materialTableColumn) return materialTable;
    return first?.serviceTableColumn ? serviceTable : null;
  });
  protected readonly columns = computed(() =>
    (this.config().columns ?? []).map(({ materialTableColumn, serviceTableColumn }) => {
      const columnId = materialTableColumn ?? serviceTableColumn ?? '';
      return { columnId, title: this.table()?.columns[columnId]?.title };
    }),
  );
  protected readonly rows = this.follow(() => {
    const [table, { parentGuid }] = [this.table(), this.context()];
    if (!table) return of([]);
    const groups = this.entityData.selectActive({ parentGuid }, 'Task').pipe(
      map((task) => task?.Nr),
      distinctUntilChanged(),
      switchMap((callNr) =>
        callNr ? this.entityData.selectEntityGroupsByPath(table.path, table.rowEntity, callNr) : of([]),
      ),
    );
    return combineLatest([groups, this.localization.translationChanged]).pipe(
      map(([groups]) =>
        groups
          .filter(isBooked)
          .map((group) => rowOf(table, group, (key) => this.localization.translate(key))),
      ),
    );
  });
}
