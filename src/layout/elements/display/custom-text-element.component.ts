/*
 * Shows a text that the workflow brings along, with its placeholders filled from the records of
 * the element's context. Unless the element is hidden, the configured text decides whether there
 * is a row, not the filled one: a template that is filled to nothing keeps its row.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { DisplayElementComponent, type DisplayElementConfig } from './display-element.component';
import { DisplayItemComponent } from './display-item.component';

interface CustomTextConfig extends DisplayElementConfig {
  readonly customText?: WorkflowText;
}

/** A text of the workflow, filled from the records of its place. */
@Component({
  selector: 'oxel-custom-text-element',
  imports: [DisplayItemComponent],
  template: `
    @if (config().customText?.length && !isHidden()) {
      <oxel-display-item
        [elementTemplate]="elementTemplate()"
        [context]="context()"
        [label]="label()"
        [condensed]="condensed() || !label()"
      >
        <oxel-text [textContent]="text() ?? ''" [textType]="textType()" [color]="color()" />
      </oxel-display-item>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomTextElementComponent extends DisplayElementComponent<CustomTextConfig> {
  /**
   * The first function picks the template from the configuration, the second the context that
   * fills it. While there is no result, the row shows an empty text.
   */
  protected readonly text = this.followText(
    ({ customText }) => customText,
    (context) => context,
  );
}
