import { Component, Host, Prop, h } from '@stencil/core';

/** One page of a row of pages that slide sideways. */
@Component({ tag: 'oxel-slides', styleUrl: 'oxel-slides.css', shadow: true })
export class OxelSlides {
  @Prop() currentIndex?: number;
  @Prop() slideId?: number;

  render() {
    return (
      <Host class={this.place()}>
        <slot />
      </Host>
    );
  }

  private place(): string {
    const { currentIndex, slideId } = this;
    if (currentIndex == null || slideId == null) return '';
    if (currentIndex > slideId) return 'previous';
    return currentIndex < slideId ? 'upcoming' : 'current';
  }
}
