import type { PluginListenerHandle } from '@capacitor/core';
import type { ScannerRect } from './scanner-rect';

export interface BarcodeScannerPlugin {
  /** Shows the camera over the page, in the rectangle. */
  startScan(rect: ScannerRect): Promise<void>;
  resizeScanner(rect: ScannerRect): Promise<void>;
  stopScan(): Promise<void>;
  toggleTorch(): Promise<void>;
  addListener(event: 'scanResult', listener: (result: ScanResult) => void): Promise<PluginListenerHandle>;
}

export interface ScanResult {
  readonly code: string;
}
