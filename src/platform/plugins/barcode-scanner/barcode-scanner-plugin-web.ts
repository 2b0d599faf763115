import { WebPlugin } from '@capacitor/core';
import type { BarcodeScannerPlugin } from './barcode-scanner.plugin';
import type { ScannerRect } from './scanner-rect';

/** The web component that reads codes from the camera. */
type ScannerElement = HTMLElement & {
  componentOnReady?(): Promise<unknown>;
  toggleTorch(): Promise<void>;
};

/** Lays the browser's own scanner over the page. */
export class BarcodeScannerPluginWeb extends WebPlugin implements BarcodeScannerPlugin {
  private scanner: ScannerElement | null = null;

  async startScan(rect: ScannerRect): Promise<void> {
    // An unknown element would be a blank place that never finds anything.
    if (!customElements.get('oxel-scanner')) throw this.unavailable('There is no scanner for browsers here.');
    const scanner = document.createElement('oxel-scanner') as ScannerElement;
    scanner.addEventListener('scanResult', (event) => {
      this.notifyListeners('scanResult', { code: (event as CustomEvent<{ text: string }>).detail.text });
    });
    // A picture says nothing to who doesn't see it; what it reads is told by the screen.
    scanner.setAttribute('aria-hidden', 'true');
    // In one go: of two that begin together, one would stay for ever, and the camera with it.
    this.scanner?.remove();
    this.scanner = document.body.appendChild(scanner);
    await this.resizeScanner(rect);
    await scanner.componentOnReady?.();
  }

  async resizeScanner({ top, left, width, height, visible }: ScannerRect): Promise<void> {
    if (!this.scanner) return;
    Object.assign(this.scanner.style, {
      position: 'fixed',
      zIndex: '1000',
      top: `${top}px`,
      left: `${left}px`,
      width: `${width}px`,
      height: `${height}px`,
      visibility: visible ? 'visible' : 'hidden',
    });
  }

  async stopScan(): Promise<void> {
    this.scanner?.remove();
    this.scanner = null;
  }

  async toggleTorch(): Promise<void> {
    await this.scanner?.toggleTorch();
  }
}
