import { Component, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';

/** One row of the bar; the price is shown as the caller has formatted it. */
export interface PricePosition {
  label: string;
  price: string | number;
  /** Name of a theme colour. */
  color?: string;
}

/** Prices below each other; the last one is the total. */
@Component({ tag: 'oxel-total-price-bar', styleUrl: 'oxel-total-price-bar.css', shadow: true })
export class OxelTotalPriceBar {
  @Prop() label?: string;
  @Prop() price: string | number = 0;
  @Prop() pricePositions?: PricePosition[];

  render() {
    const rows = this.rows();
    return <div class="bar">{rows.map((row, index) => this.row(row, index === rows.length - 1))}</div>;
  }

  private rows(): PricePosition[] {
    if (Array.isArray(this.pricePositions)) return this.pricePositions;
    return this.price && this.label ? [{ label: this.label, price: this.price }] : [];
  }

  private row({ label, price, color }: PricePosition, isTotal: boolean) {
    return (
      <div class={{ row: true, total: isTotal }} style={{ color: getColorVariable(color)! }}>
        <span class="label">{label}</span>
        <span class="price">{price || 0}</span>
      </div>
    );
  }
}
