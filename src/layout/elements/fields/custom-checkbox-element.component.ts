import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { DisplaySymbol } from '../../../core/format/display-symbol';
import { FormFieldComponent } from './form-field.component';
import { InputElementErrorMessagesComponent } from './input-element-error-messages.component';

/** A box to tick. It is bound by hand: a `formControl` would compute the whole form anew for each box that is drawn. */
@Component({
  selector: 'oxel-custom-checkbox-element',
  imports: [InputElementErrorMessagesComponent, IonCheckbox],
  template: `
    @if (isShown() && inputControl(); as control) {
      <ion-checkbox
        labelPlacement="end"
        justify="start"
        [id]="elementTemplate().outputId"
        [checked]="!!state()?.value"
        [disabled]="!!state()?.disabled"
        [class.wrong]="state()?.isMarkedWrong"
        [attr.data-test-id]="'custom-checkbox-' + elementTemplate().outputId"
        (ionChange)="tick($event.detail.checked)"
        (ionBlur)="control.markAsTouched()"
      >
        <span [attr.data-test-id]="'custom-checkbox-label-' + elementTemplate().outputId">
          {{ label() }}
          @if (isMandatory()) {
            <span class="mandatory">{{ star }}</span>
          }
        </span>
      </ion-checkbox>
      <oxel-input-element-error-messages [inputControl]="control" />
    }
  `,
  styles: `
    :host {
      display: block;
      margin-inline-start: calc(-1 * var(--layout-indent, 0px));
      padding-block: 6px;
    }

    ion-checkbox {
      width: 100%;
    }

    .wrong,
    .mandatory {
      color: var(--look-error);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCheckboxElementComponent extends FormFieldComponent {
  protected readonly star = DisplaySymbol.MANDATORY_INDICATOR;

  protected tick(isTicked: boolean): void {
    const control = this.inputControl();
    control?.markAsDirty();
    control?.setValue(isTicked);
  }
}
