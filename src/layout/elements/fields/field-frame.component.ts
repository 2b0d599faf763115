import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  input,
  output,
  ViewEncapsulation,
} from '@angular/core';
import { DisplaySymbol } from '../../../core/format/display-symbol';
import { unescapeEntities } from '../../../core/utility/values/unescape-entities';

/** The frame of a field: its label, the control, and what fills it by a scan. Messages stand below. */
@Component({
  selector: 'oxel-field-frame',
  template: `
    @if (icon()) {
      <oxel-icon class="symbol" [name]="icon()" size="medium" />
    }
    <div class="oxel-field" [class.wrong]="wrong()">
      @if (label()) {
        <!-- The control says its name itself. -->
        <oxel-label-ion position="stacked" aria-hidden="true"
          >{{ label() }}
          @if (mandatory()) {
            <span class="mandatory">{{ star }}</span>
          }
        </oxel-label-ion>
      }
      <ng-content />
      @if (scannable()) {
        <oxel-button fill="clear" [attr.aria-label]="label()" (buttonClick)="scan.emit()">
          <oxel-icon slot="icon-only" name="barcode-outline" />
        </oxel-button>
      }
    </div>
    <div class="below"><ng-content select="[below]" /></div>
  `,
  styleUrl: './field-frame.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldFrameComponent {
  /** Labels of report forms come escaped. */
  readonly label = input(undefined, { transform: unescapeEntities<string | undefined> });
  readonly icon = input<string>();
  readonly mandatory = input(false);
  readonly scannable = input(false);
  /** Red also where no sentence fits what is wrong. */
  readonly wrong = input(false);
  readonly scan = output<void>();

  protected readonly star = DisplaySymbol.MANDATORY_INDICATOR;
}
