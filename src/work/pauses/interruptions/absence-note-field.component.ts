/*
 * Offers one line of text for an absence and emits the whole text on each input event, with an
 * empty string in place of a missing value. The parent owns the text.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslocoPipe } from '@jsverse/transloco';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';

/** What the office should know of an absence. */
@Component({
  selector: 'oxel-absence-note-field',
  imports: [IonInput, TranslocoPipe],
  template: `
    <div class="oxel-field">
      <oxel-label-ion position="stacked" aria-hidden="true">{{
        'interruption_modal_note_label' | transloco
      }}</oxel-label-ion>
      <ion-input
        data-test-id="interruption-modal-text"
        [attr.aria-label]="'interruption_modal_note_label' | transloco"
        [maxlength]="textLength"
        [value]="text()"
        (ionInput)="textChange.emit($event.detail.value ?? '')"
      />
    </div>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AbsenceNoteFieldComponent {
  readonly text = input.required<string>();
  readonly textChange = output<string>();

  /**
   * Read once, while the component is created, since `inject` works only in an injection context
   * such as a field initializer. Without a definition for the field there is no limit to pass.
   */
  protected readonly textLength = inject(EntityDefinitionsService).getField('Interruption', 'Text')
    ?.maxLength;
}
