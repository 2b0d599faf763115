import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';

/** A message with one answer, to be laid into a popover. Its texts are shown as they are. */
@Component({
  selector: 'oxel-dialog',
  template: `
    <oxel-text text-type="heading">{{ header() }}</oxel-text>
    <oxel-text>{{ message() }}</oxel-text>
    <oxel-button-group>
      <oxel-button data-test-id="dialogButton" (buttonClick)="buttonClicked.emit()">{{
        button()
      }}</oxel-button>
    </oxel-button-group>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--size-L);
      box-sizing: border-box;
      width: min(350px, calc(100vw - var(--size-XL)));
      padding: 24px;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogComponent {
  readonly header = input('');
  readonly message = input('');
  readonly button = input('');
  readonly buttonClicked = output();
}
