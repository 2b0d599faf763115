import { Component, Element, Host, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonLabel } from '@ionic/core/components/ion-label.js';
import { kitColorStyle } from '../../colours/kit-color-style';
import { type Paddings } from '../../frame/paddings';

defineIonLabel();

/** The label of a list row or, stacked, of a field. */
@Component({
  tag: 'oxel-label-ion',
  styleUrls: {
    ios: ['oxel-label-ion.css', 'oxel-label-ion.ios.css'],
    md: ['oxel-label-ion.css', 'oxel-label-ion.md.css'],
  },
  shadow: true,
})
export class OxelLabelIon {
  /** Name of a theme colour. */
  @Prop() color?: string;
  /** Any CSS colour. */
  @Prop() cssColor?: string;
  @Prop() padding?: Paddings;
  @Prop() position?: 'fixed' | 'stacked' | 'floating';

  @Element() host!: HTMLElement;

  private isInRow = false;
  private isInDivider = false;

  connectedCallback() {
    this.isInRow = this.host.closest('ion-item') !== null;
    this.isInDivider = this.host.closest('ion-item-divider') !== null;
  }

  render() {
    const { color, cssColor, padding, position } = this;
    const stacked = position === 'stacked';
    return (
      <Host class={{ stacked, 'in-row': this.isInRow && !stacked, 'in-divider': this.isInDivider }}>
        <ion-label
          color={color}
          position={position}
          style={{ ...kitColorStyle(color), ...(cssColor ? { color: cssColor } : {}), ...padding }}
        >
          <slot />
        </ion-label>
      </Host>
    );
  }
}
