import { Component, Element, Event, type EventEmitter, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';
import { type ContextMenuOption } from '../../controls/oxel-context-menu/oxel-context-menu';
import { createPopover } from '../../kit/create-popover';
import { followOpenEntries, leaveOpenEntries } from '../oxel-accordion/accordion-tunnel';
import { type EntryKeys, isOpen } from '../oxel-accordion/open-entries';

/** The row that opens and closes an entry, with a menu where there are options. */
@Component({ tag: 'oxel-accordion-summary', styleUrl: 'oxel-accordion-summary.css', shadow: true })
export class OxelAccordionSummary {
  @Prop() itemKey?: any; // eslint-disable-line @typescript-eslint/no-explicit-any
  /** The choice is heard on the document, with the entry's key as `parentId`. */
  @Prop() optionsMenu?: ContextMenuOption[];
  /** Comes from the accordion. */
  @Prop({ mutable: true }) expandedItemKeys?: EntryKeys;
  /** Name of a theme colour. */
  @Prop() color = 'primary';

  @Event() toggleExpand!: EventEmitter<{ itemKey?: unknown }>;

  @Element() host!: HTMLElement;

  connectedCallback() {
    followOpenEntries(this.host, (open) => (this.expandedItemKeys = open));
  }

  disconnectedCallback() {
    leaveOpenEntries(this.host);
  }

  private openMenu = async ({ currentTarget }: MouseEvent) => {
    // Outside of this component a tap on the button passes for one on the whole row.
    const event = new CustomEvent('open', { detail: { ionShadowTarget: currentTarget } });
    const component = Object.assign(document.createElement('oxel-context-menu'), {
      options: this.optionsMenu,
      parentId: this.itemKey,
    });
    const popover = await createPopover({
      component,
      cssClass: 'oxel-context-menu-popover',
      event,
      htmlAttributes: { role: 'dialog', 'aria-label': this.host.textContent!.trim() },
      keyboardClose: true,
      mode: 'ios',
    });
    await popover.present();
  };

  render() {
    const expanded = isOpen(this.expandedItemKeys, this.itemKey);
    const colours = {
      backgroundColor: getColorVariable(this.color)!,
      color: getColorVariable(this.color, 'contrast')!,
    };
    return (
      <div class={{ row: true, expanded }} style={colours}>
        <button
          type="button"
          class="toggle"
          aria-expanded={String(expanded)}
          onClick={() => this.toggleExpand.emit({ itemKey: this.itemKey })}
        >
          <oxel-icon name="chevron-forward" size="medium" />
          <span class="content" id="content">
            <slot />
          </span>
        </button>
        {this.optionsMenu && (
          <button
            type="button"
            class="menu"
            aria-haspopup="menu"
            aria-labelledby="content"
            onClick={this.openMenu}
          >
            <oxel-icon name="ellipsis-vertical" size="medium" />
          </button>
        )}
      </div>
    );
  }
}
