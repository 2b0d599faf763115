/*
 * Draws one list entry from rows of workflow text, each filled with the record that the context
 * names. The rows are computed from the inputs and the language together, so another record, other
 * rows or a change of language gives new texts. An optional label stands above them.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { EntitySelectorContext } from '../../../sync/data/resolve-entity-context';

/** A line of an entry, as the workflow writes it. */
export interface ItemRow {
  readonly customText?: WorkflowText;
  /** The text type, such as "subheading". */
  readonly textFormat?: string;
}

/** An entry of a list whose texts the workflow has written, filled from the entry's record. */
@Component({
  selector: 'oxel-interpolatable-list-item',
  template: `
    <oxel-item divider="full" [condensed]="true">
      @if (topLabel(); as label) {
        <oxel-text class="top" [text]="label" />
      }
      @for (row of rows(); track $index) {
        <oxel-text [textType]="row.textFormat" [text]="row.text" />
      }
    </oxel-item>
  `,
  styles: `
    :host {
      display: block;
    }

    .top {
      font-weight: var(--look-weight-strong);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InterpolatableListItemComponent {
  private readonly texts = inject(InterpolationService);
  private readonly language = toSignal(inject(LocalizationService).translationChanged);

  readonly itemRows = input<readonly ItemRow[]>([]);
  /**
   * The default lets the rows be computed without a check for undefined as long as no context is
   * bound.
   */
  readonly context = input<EntitySelectorContext>({ selectedEntityName: 'Task', selectedEntityId: 0 });
  /**
   * If it is missing or empty, the template leaves out its line.
   */
  readonly topLabel = input<string>();

  protected readonly rows = computed(() => {
    // Read only to be tracked: the texts are finished strings, so they have to be made again when
    // the language changes.
    this.language();
    return this.itemRows().map(({ customText, textFormat }) => ({
      textFormat,
      text: this.texts.getCustomTextValue(customText, this.context()),
    }));
  });
}
