import { Component, Element, Host, Prop, h } from '@stencil/core';
import { followOpenEntries, leaveOpenEntries } from '../oxel-accordion/accordion-tunnel';
import { type EntryKeys, isOpen } from '../oxel-accordion/open-entries';

/** What an entry shows while it is open. */
@Component({ tag: 'oxel-accordion-detail', styleUrl: 'oxel-accordion-detail.css', shadow: true })
export class OxelAccordionDetail {
  @Prop() itemKey?: any; // eslint-disable-line @typescript-eslint/no-explicit-any
  /** Comes from the accordion. */
  @Prop({ mutable: true }) expandedItemKeys?: EntryKeys;

  @Element() host!: HTMLElement;

  connectedCallback() {
    followOpenEntries(this.host, (open) => (this.expandedItemKeys = open));
  }

  disconnectedCallback() {
    leaveOpenEntries(this.host);
  }

  render() {
    return (
      <Host class={{ closed: !isOpen(this.expandedItemKeys, this.itemKey) }}>
        <slot />
      </Host>
    );
  }
}
