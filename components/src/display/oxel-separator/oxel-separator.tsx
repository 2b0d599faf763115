import { Component, Prop, h } from '@stencil/core';

@Component({ tag: 'oxel-separator', styleUrl: 'oxel-separator.css', shadow: true })
export class OxelSeparator {
  @Prop() lineType?: 'thin' | 'dashed' | 'strong';
  @Prop() opacity?: 'primary' | 'neutral' | 'light';

  render() {
    const { lineType, opacity } = this;
    return <hr class={{ [`line-${lineType}`]: !!lineType, [`opacity-${opacity}`]: !!opacity }} />;
  }
}
