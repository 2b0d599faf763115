/*
 * Draws a line between elements unless it is hidden, reading no records: line type and opacity
 * come from the configuration, and a missing or empty one falls back to "thin" or "neutral".
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import type { ElementConfig } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';

interface SeparatorConfig extends ElementConfig {
  readonly lineType?: string;
  readonly opacity?: string;
}

@Component({
  selector: 'oxel-separator-element',
  template: `
    @if (!isHidden()) {
      <oxel-separator [lineType]="config().lineType || 'thin'" [opacity]="config().opacity || 'neutral'" />
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeparatorElementComponent extends LayoutElementComponent<SeparatorConfig> {}
