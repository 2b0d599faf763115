import { Component, h } from '@stencil/core';

/** The frame of one entry: its summary and its detail. */
@Component({ tag: 'oxel-accordion-item', styleUrl: 'oxel-accordion-item.css', shadow: true })
export class OxelAccordionItem {
  render() {
    return <slot />;
  }
}
