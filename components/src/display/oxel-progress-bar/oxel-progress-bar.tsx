import { Component, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonProgressBar } from '@ionic/core/components/ion-progress-bar.js';
import { kitColorStyle } from '../../colours/kit-color-style';

defineIonProgressBar();

@Component({ tag: 'oxel-progress-bar', styleUrl: 'oxel-progress-bar.css', shadow: true })
export class OxelProgressBar {
  /** From 0 to 1. */
  @Prop() value?: number | string;
  @Prop() type: 'determinate' | 'indeterminate' = 'determinate';
  /** Name of a theme colour. */
  @Prop() color?: string;
  /** What a screen reader calls it; without a name it leaves it out. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;

  render() {
    return (
      <ion-progress-bar
        type={this.type}
        value={Number(this.value ?? 0)}
        color={this.color}
        style={kitColorStyle(this.color)}
        aria-label={this.spokenLabel}
        aria-hidden={this.spokenLabel ? undefined : 'true'}
      />
    );
  }
}
