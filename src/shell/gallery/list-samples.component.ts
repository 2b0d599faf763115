/*
 * Feeds a data table and a virtual list with generated records, up to ten thousand, and passes on
 * events in the form that the log expects. The table rows are made by `records` and held in
 * signals. The services sit in a BehaviorSubject, since deleting one has to publish a new array.
 * Filter, grouping, permission and deletion are arrow functions in fields, so they keep `this`
 * when they are handed on as values.
 */
import { ChangeDetectionStrategy, Component, output, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { DataTableComponent } from '../../widgets/data-table/data-table.component';
import type { DataTableColumn, DataTableItem } from '../../widgets/data-table/data-table-column';
import { VirtualListComponent } from '../../widgets/virtual-list/virtual-list.component';
import type { LoggedEvent } from './exhibit.component';

interface Service {
  readonly nr: number;
  readonly name: string;
}

const faults = [
  'Leaking, two drops a minute',
  'Pointer sticks below 1 bar',
  'Flap worn, knocks when the pump stops',
];

/**
 * Values follow from the index alone, so equal counts give equal rows. Index 4 gives nr 5, part 2,
 * the second fault and repaired true. Parts run from 1 to 3, the values that the 'part' column has
 * labels for.
 */
const records = (count: number): DataTableItem[] =>
  Array.from({ length: count }, (_, index) => ({
    nr: index + 1,
    part: (index % 3) + 1,
    fault: faults[index % 3],
    repaired: index % 2 === 0,
    comment: null,
  }));

/** The widgets that show many records, with as many as a technician may ever have. */
@Component({
  selector: 'oxel-list-samples',
  imports: [DataTableComponent, VirtualListComponent],
  templateUrl: './list-samples.component.html',
  styles: `
    h3 {
      margin: var(--size-XL) 0 var(--size-M);
      color: var(--color-gray-600);
      font: var(--look-text-group-header);
    }

    .list {
      height: 420px;
      border: 1px solid var(--look-line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListSamplesComponent {
  readonly told = output<LoggedEvent>();

  protected readonly columns: DataTableColumn[] = [
    {
      columnId: 'part',
      title: 'Component',
      selectOptions: [
        { value: 1, label: 'Mechanical seal, pump 2' },
        { value: 2, label: 'Pressure gauge, suction side' },
        { value: 3, label: 'Non-return valve DN 50' },
      ],
    },
    { columnId: 'fault', title: 'Fault' },
    { columnId: 'repaired', title: 'Repaired' },
    { columnId: 'nr', title: 'No.' },
    { columnId: 'comment' },
  ];
  protected readonly edit = { id: 'edit', icon: 'pencil', label: 'Edit' };
  protected readonly delete = { id: 'delete', icon: 'trash-outline', label: 'Delete' };
  protected readonly add = { icon: 'add', label: 'reporting_add_list_input_item_label' };
  protected readonly fewRecords = signal(records(2));
  protected readonly manyRecords = signal(records(5000));

  protected readonly services$ = new BehaviorSubject<Service[]>(
    Array.from({ length: 10_000 }, (_, index) => ({ nr: index + 1, name: `Service ${index + 1}` })),
  );
  /**
   * Letter case counts: '99' finds Service 99 and Service 199, 'service' finds nothing. An empty
   * filter keeps every service.
   */
  protected readonly hasText = (filter: string, { name }: Service) => name.includes(filter);
  /**
   * Gives a heading to the first row of a group and null to the others, judged by the row before.
   * Nr 99 yields 0 and nr 100 yields 1, so 'Group 1' stands above nr 100. The array must be
   * ordered by nr, or headings would repeat.
   */
  protected readonly hundredOf = ({ nr }: Service, index: number, services: readonly Service[]) => {
    const hundred = Math.floor(nr / 100);
    return index === 0 || hundred !== Math.floor(services[index - 1].nr / 100) ? `Group ${hundred}` : null;
  };
  protected readonly canDelete = ({ nr }: Service) => nr % 2 === 0;
  /**
   * Compares by identity, so it needs the very object from the current array; an equal copy would
   * remove nothing.
   */
  protected readonly deleteService = (service: Service) =>
    this.services$.next(this.services$.value.filter((other) => other !== service));

  protected tell(tag: string, name: string, detail: unknown): void {
    this.told.emit({ tag, name, detail: JSON.stringify(detail) });
  }
}
