import { Component, Host, Prop, State, Watch, h } from '@stencil/core';
import { defineCustomElement as defineIonIcon } from '@ionic/core/components/ion-icon.js';
import { getColorVariable } from '../../colours/get-color-variable';
import { everydayIconSource, loadIconSource } from '../../icons/icon-source';

defineIonIcon();

/** An icon of the icon set by its name, drawn from what the application ships. */
@Component({ tag: 'oxel-icon', styleUrl: 'oxel-icon.css', shadow: true })
export class OxelIcon {
  @Prop() name?: string;
  /** Name of a theme colour; without one the icon takes the colour of the text around it. */
  @Prop() color?: string;
  @Prop() size?: 'small' | 'medium' | 'large';
  /** A CSS length; `size` wins over it. */
  @Prop() fontSize?: string;

  @State() source?: string;

  componentWillLoad() {
    this.findSource();
  }

  @Watch('name')
  findSource() {
    const name = this.name;
    this.source = name ? everydayIconSource(name) : undefined;
    if (name && !this.source) void this.loadSource(name);
  }

  private async loadSource(name: string) {
    const source = await loadIconSource(name);
    if (name === this.name) this.source = source;
  }

  render() {
    const { name, source, size, fontSize } = this;
    return (
      <Host style={{ color: getColorVariable(this.color)! }} class={{ [`size-${size}`]: !!size }}>
        <div class="icon" style={{ fontSize: size ? undefined! : fontSize! }}>
          {source && <ion-icon name={name} src={source} aria-hidden="true" />}
        </div>
      </Host>
    );
  }
}
