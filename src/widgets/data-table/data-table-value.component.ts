/*
 * Shows one value as text, or as a button when it can be tapped. The raw value goes through
 * `formatCellValue` together with the translated words for yes and no; what comes back as a number
 * is then written in the active language, and anything else is shown as it is. The text is
 * computed from signals, so it changes with the value and the translations.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  Injectable,
  input,
  output,
} from '@angular/core';
import { translateSignal, TranslocoService } from '@jsverse/transloco';
import { formatNumber } from '../../core/format/locale-texts';
import { formattingLocaleOf } from '../../platform/localisation/languages';
import { formatCellValue, getCellValueClassName } from './cell-values';
import type { DataTableAppearance } from './data-table-column';

/** Translated once for the thousands of cells that a table may have. */
@Injectable({ providedIn: 'root' })
class YesAndNo {
  readonly yes = translateSignal('common_yes');
  readonly no = translateSignal('common_no');
}

/** With the decimal sign of the language alone: some numbers are those of calls. */
const asItIs = { maximumFractionDigits: 20, useGrouping: false };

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

  private readonly words = inject(YesAndNo);
  private readonly transloco = inject(TranslocoService);

  /**
   * A value of null or undefined stays plain text even when clickable, while 0, false and an empty
   * string still give a button.
   */
  protected readonly isLink = computed(() => this.clickable() && this.value() != null);
  protected readonly text = computed(() => {
    const shown = formatCellValue(this.value(), this.words.yes(), this.words.no());
    if (typeof shown !== 'number') return shown;
    // Reading `activeLang` as a signal makes the number change its decimal sign when the language
    // does: 2.125 becomes 2,125 in German.
    return formatNumber(shown, formattingLocaleOf(this.transloco.activeLang()), asItIs);
  });
  protected readonly className = computed(() => getCellValueClassName(this.value()));
}
