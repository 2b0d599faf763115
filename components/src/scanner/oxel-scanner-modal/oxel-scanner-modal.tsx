import { Component, Event, type EventEmitter, Method, h } from '@stencil/core';
import { modalController } from '@ionic/core/components';
import { defineCustomElement as defineIonModal } from '@ionic/core/components/ion-modal.js';
import type { ReadResult } from 'zxing-wasm/reader';

defineIonModal();

/** Opens a scanner over the page as soon as it is placed there. The user closes it. */
@Component({ tag: 'oxel-scanner-modal', shadow: true })
export class OxelScannerModal {
  /** The text of each code that is seen. */
  @Event() scanResult!: EventEmitter<string>;

  componentDidLoad() {
    void this.present();
  }

  @Method()
  async present(): Promise<void> {
    const scanner = document.createElement('oxel-scanner');
    const modal = await modalController.create({ component: scanner });
    scanner.addEventListener('scanResult', (event) => {
      const code = (event as CustomEvent<ReadResult | null>).detail;
      if (code) this.scanResult.emit(code.text);
      else void modal.dismiss();
    });
    await modal.present();
  }

  render() {
    return <div />;
  }
}
