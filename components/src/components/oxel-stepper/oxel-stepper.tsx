import { Component, h } from '@stencil/core';

@Component({ tag: 'oxel-stepper', shadow: false })
export class OxelStepper {
  render() {
    return <slot />;
  }
}
