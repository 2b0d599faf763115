import { Component, Host, Prop, h } from '@stencil/core';

/** The frame of a map, or the ground behind the upper part of a screen. */
@Component({ tag: 'oxel-map-container', styleUrl: 'oxel-map-container.css', shadow: true })
export class OxelMapContainer {
  /** Lies behind the content of the positioned element around it and fades out towards its foot. */
  @Prop() isBackground = false;
  /** CSS lengths. */
  @Prop() height = 'auto';
  @Prop() width = '100%';

  render() {
    const { isBackground, height, width } = this;
    return (
      <Host class={{ background: isBackground }} style={isBackground ? {} : { height, width }}>
        <slot />
      </Host>
    );
  }
}
