/*
 * Runs one scan inside a modal and closes it with the code that was read. Scanning begins by
 * itself after the first render, because the bridge is given the element of the area, and that
 * exists only then. A single stream decides the end: a code dismisses the modal, while an error is
 * logged and leaves the page open with isUnavailable set.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../overlays/modal-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { take } from 'rxjs';
import { filterTruthy } from '../../core/utility/functions/streams';
import { FileLogService } from '../../storage/log/file-log.service';
import { BarcodeScannerBridge } from '../plugins/barcode-scanner/barcode-scanner-bridge';
import type { ScannerRect } from '../plugins/barcode-scanner/scanner-rect';

/** Closes with the first code that the camera sees. */
@Component({
  selector: 'oxel-scanner-with-toolbar',
  imports: [IonContent, IonHeader, IonToolbar, TranslocoPipe],
  templateUrl: './scanner-with-toolbar.component.html',
  styleUrl: './scanner-with-toolbar.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScannerWithToolbarComponent {
  private readonly modals = inject(ModalController);
  private readonly logFile = inject(FileLogService);
  private readonly destroyed = inject(DestroyRef);
  private readonly scanner = new BarcodeScannerBridge(this.logFile);
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  protected readonly isTorchOn = signal(false);
  protected readonly isUnavailable = signal(false);

  constructor() {
    afterNextRender(() => this.scan());
  }

  /**
   * Called without a code, it dismisses the modal with undefined.
   */
  protected close(code?: string): void {
    void this.modals.dismiss(code);
  }

  protected async toggleTorch(): Promise<void> {
    // The signal takes the state that the bridge answers with, so it changes only once the call is
    // done.
    this.isTorchOn.set(await this.scanner.toggleTorch());
  }

  private scan(): void {
    // Empty results are dropped before take(1) counts, so that they don't use up the one code. If
    // none comes, the subscription ends with the component.
    this.scanner
      .scan(this.area().nativeElement, atBottomOfScreen)
      .pipe(filterTruthy(), take(1), takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (code) => this.close(code),
        error: (error: unknown) => {
          this.logFile.writeLogError(error, 'scanner');
          this.isUnavailable.set(true);
        },
      });
  }
}

/** Where the area will be: it is measured while the page still slides in. */
function atBottomOfScreen(rect: ScannerRect): ScannerRect {
  // The measured top is replaced: on a screen 800 high, an area of 300 gets a top of 500.
  const screenHeight = Math.max(document.documentElement.clientHeight, window.innerHeight);
  return { ...rect, top: screenHeight - rect.height };
}
