import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { translateSignal } from '@jsverse/transloco';
import { formatCellValue, getCellValueClassName } from './cell-values';
import type { DataTableAppearance } from './data-table-column';

/** One value of a record, by its type. */
@Component({
  selector: 'oxel-data-table-value',
  template: `
    @if (isLink()) {
      <button type="button" [class]="className()" (click)="valueClick.emit(value())">{{ text() }}</button>
    } @else {
      <span [class]="className()">{{ text() }}</span>
    }
  `,
  styleUrl: './data-table-value.component.css',
  host: { '[class.in-table]': "appearance() === 'table'" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableValueComponent {
  readonly value = input<unknown>();
  readonly clickable = input(false);
  readonly appearance = input<DataTableAppearance | null>(null);

  readonly valueClick = output<unknown>();

  private readonly yes = translateSignal('common_yes');
  private readonly no = translateSignal('common_no');

  protected readonly isLink = computed(() => this.clickable() && this.value() != null);
  protected readonly text = computed(() => formatCellValue(this.value(), this.yes(), this.no()));
  protected readonly className = computed(() => getCellValueClassName(this.value()));
}
