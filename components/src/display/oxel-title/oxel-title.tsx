import { Component, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonTitle } from '@ionic/core/components/ion-title.js';
import { kitColorStyle } from '../../colours/kit-color-style';

defineIonTitle();

/** The title of a bar. */
@Component({
  tag: 'oxel-title',
  styleUrls: { ios: 'oxel-title.css', md: 'oxel-title.css' },
  shadow: true,
})
export class OxelTitle {
  /** Name of a theme colour. */
  @Prop() color?: string;
  @Prop() size?: 'large' | 'small';

  render() {
    return (
      <ion-title color={this.color} size={this.size} style={kitColorStyle(this.color)}>
        <div role="heading" aria-level="2">
          <slot />
        </div>
      </ion-title>
    );
  }
}
