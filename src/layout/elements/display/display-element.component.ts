/*
 * Gives elements that show a text their type, colour and density as computed values, so that their
 * templates need not know where each comes from. A colour of the element itself goes before that
 * of its fieldset; type and density come from the fieldset alone.
 */
import { computed, Directive } from '@angular/core';
import type { ElementConfig } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';

export interface DisplayElementConfig extends ElementConfig {
  readonly color?: string;
}

/** An element that shows a text in the type and colour of its fieldset. */
@Directive()
export abstract class DisplayElementComponent<
  Config extends DisplayElementConfig = DisplayElementConfig,
> extends LayoutElementComponent<Config> {
  protected readonly textType = computed(() => this.fieldsetConfig().headingType || 'body');
  /**
   * An empty colour falls through like a missing one and ends as undefined.
   */
  protected readonly color = computed(() => this.config().color || this.fieldsetConfig().color || undefined);
  protected readonly condensed = computed(() => Boolean(this.fieldsetConfig().condensed));
}
