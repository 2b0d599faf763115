/*
 * Shows the opening hours of the active record of the configured entity. The raw text is taken
 * from the record, and openingHoursLines turns it into lines, each shown as a text of its own
 * within the same row. Unless the element is hidden, a label alone is enough for the row to
 * appear, even when there are no hours to show.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { combineLatest, map } from 'rxjs';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { ElementConfig } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';
import { DisplayItemComponent } from './display-item.component';
import { openingHoursLines } from './opening-hours';

interface OpeningHoursConfig extends ElementConfig {
  readonly entity?: string;
}

/** When a customer is open, a line for days with the same hours. */
@Component({
  selector: 'oxel-opening-hours-element',
  imports: [DisplayItemComponent],
  template: `
    @if ((label() || lines()?.length) && !isHidden()) {
      <oxel-display-item [elementTemplate]="elementTemplate()" [context]="context()" [label]="label()">
        @for (line of lines(); track line) {
          <oxel-text [textContent]="line" />
        }
      </oxel-display-item>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpeningHoursElementComponent extends LayoutElementComponent<OpeningHoursConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly localization = inject(LocalizationService);

  /**
   * The names of days and the times are written in a locale, so a change of translation must build
   * the lines again although the record stays the same.
   */
  protected readonly lines = this.follow(() =>
    combineLatest([
      this.entityData.selectActive(this.context(), this.config().entity ?? ''),
      this.localization.translationChanged,
    ]).pipe(map(([record]) => openingHoursLines(openingTimesOf(record)))),
  );
}

/** Calls and customers keep them under names of their own. */
function openingTimesOf(record: EntityRecord | null): string {
  // An empty OpeningTimes gives way to BusinessHours. With neither, or without a record, the empty
  // text fails the length check of openingHoursLines and gives no lines.
  return String(record?.['OpeningTimes'] || record?.['BusinessHours'] || '');
}
