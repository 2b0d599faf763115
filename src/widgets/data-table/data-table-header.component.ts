/*
 * Draws the heading of a table and, beside it, one button for an action on the table as a whole.
 * Both parts are optional and independent: without a title the heading is left out, and without an
 * action the button is. The component keeps no state; a tap sends the given action object out
 * unchanged, so the parent can tell by it what to do.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { DisplaySymbol } from '../../core/format/display-symbol';
import type { DataTableAction } from './data-table-column';

/** The heading of a table, with what can be done to the table as a whole. */
@Component({
  selector: 'oxel-data-table-header',
  imports: [TranslocoPipe],
  template: `
    @if (title(); as title) {
      <h3 [class.error]="error()">
        {{ title | transloco }}<span [hidden]="!mandatory()">&nbsp;{{ star }}</span>
      </h3>
    }
    @if (action(); as action) {
      <oxel-button fill="clear" data-test-id="add-button" (buttonClick)="actionClick.emit(action)">
        @if (action.icon) {
          <oxel-icon slot="start" [name]="action.icon" />
        }
        {{ action.label | transloco }}
      </oxel-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--size-M);
      min-height: var(--look-touch-usual);
    }

    h3 {
      /* On phones that write large the button stands below. */
      flex: 1 1 50%;
      margin: 0;
      font: var(--look-text-row-title);
      font-weight: var(--look-weight-strong);
      overflow-wrap: anywhere;
    }

    .error,
    span {
      color: var(--look-error);
    }

    oxel-button {
      flex: none;
      margin-inline: auto calc(-1 * var(--size-M));
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableHeaderComponent {
  readonly title = input<string>();
  readonly action = input<DataTableAction>();
  /**
   * Colours the heading, so it shows nothing when there is no title; the star of `mandatory` needs
   * a title as well.
   */
  readonly error = input(false);
  readonly mandatory = input(false);

  readonly actionClick = output<DataTableAction>();

  protected readonly star = DisplaySymbol.MANDATORY_INDICATOR;
}
