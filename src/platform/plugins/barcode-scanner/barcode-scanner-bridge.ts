import { distinctUntilChanged, map, Observable } from 'rxjs';
import { wrapCallback } from '../../../core/utility/functions/functions';
import type { FileLogService } from '../../../storage/log/file-log.service';
import { pluginEvents } from '../plugin-events';
import { registerWithFallback } from '../register-with-fallback';
import type { BarcodeScannerPlugin, ScanResult } from './barcode-scanner.plugin';
import {
  type AdjustRect,
  getScannerDimensions,
  isSameRect,
  type ScannerRect,
  toWholePixels,
} from './scanner-rect';

const BarcodeScanner = registerWithFallback<BarcodeScannerPlugin>(
  'BarcodeScanner',
  async () => new (await import('./barcode-scanner-plugin-web')).BarcodeScannerPluginWeb(),
);

/** There is one camera: whoever started it last has it. */
let latestScan = 0;

/** Browsers reckon the visible part of an element in fractions of pixels. */
const nearlyWhole = 0.99;

/**
 * Scans over an element of the page: the camera's picture follows the element wherever it moves. Each scanning
 * screen has a bridge of its own.
 */
export class BarcodeScannerBridge {
  static readonly getScannerDimensions = getScannerDimensions;

  private rect: ScannerRect = getScannerDimensions(null);
  private isVisible = true;
  private isTorchOn = false;
  private visibility?: IntersectionObserver;
  private size?: ResizeObserver;

  constructor(private readonly logFile: Pick<FileLogService, 'writeLogMessage'>) {}

  /** The codes, each once while it stays in view. The camera is on for as long as somebody subscribes. */
  scan(element: Element, adjust?: AdjustRect): Observable<string> {
    const codes = pluginEvents<ScanResult>((listener) =>
      BarcodeScanner.addListener('scanResult', listener),
    ).pipe(
      map(({ code }) => code),
      distinctUntilChanged(),
    );
    return new Observable((subscriber) => {
      const scan = ++latestScan;
      this.rect = getScannerDimensions(element, adjust);
      BarcodeScanner.startScan(this.rect).then(
        () => {
          if (subscriber.closed) return void this.freeCamera(scan);
          this.follow(element, adjust);
          subscriber.add(codes.subscribe(subscriber));
        },
        (error: unknown) => subscriber.error(error),
      );
      return () => void this.stopScan(scan);
    });
  }

  async resizeScanner(rect: ScannerRect): Promise<void> {
    const next = toWholePixels({ ...rect, visible: this.isVisible });
    if (isSameRect(next, this.rect)) return;
    this.rect = next;
    await BarcodeScanner.resizeScanner(next);
  }

  async stopScan(scan = latestScan): Promise<void> {
    this.visibility?.disconnect();
    this.size?.disconnect();
    this.isTorchOn = false;
    await this.freeCamera(scan);
  }

  /** Whether the torch is on now. */
  async toggleTorch(): Promise<boolean> {
    this.isTorchOn = !this.isTorchOn;
    await this.attempt(BarcodeScanner.toggleTorch());
    return this.isTorchOn;
  }

  /** An element that is partly out of sight hides the picture, which would lie over the rest of the page. */
  private follow(element: Element, adjust?: AdjustRect): void {
    const resize = () => void this.attempt(this.resizeScanner(getScannerDimensions(element, adjust)));
    this.visibility = new IntersectionObserver(
      (entries) => {
        this.isVisible = (entries.at(-1)?.intersectionRatio ?? 0) > nearlyWhole;
        resize();
      },
      { threshold: 1 },
    );
    this.size = new ResizeObserver(wrapCallback(resize));
    this.visibility.observe(element);
    this.size.observe(element);
  }

  private async freeCamera(scan: number): Promise<void> {
    if (scan === latestScan) await this.attempt(BarcodeScanner.stopScan());
  }

  private async attempt(action: Promise<void>): Promise<void> {
    try {
      await action;
    } catch (error) {
      this.logFile.writeLogMessage(`the barcode scanner refused: ${error}`);
    }
  }
}
