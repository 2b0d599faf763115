import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { catchError, EMPTY, type Observable, switchMap } from 'rxjs';
import { filterTruthy } from '../../core/utility/functions/streams';
import { FileLogService } from '../../storage/log/file-log.service';
import { BarcodeScannerBridge } from '../plugins/barcode-scanner/barcode-scanner-bridge';

/**
 * Where a screen shows the camera's picture, for as long as it is on. One code after the other comes out of it; a label
 * that is held in front of it counts once.
 */
@Component({
  selector: 'oxel-scanner-area',
  imports: [TranslocoPipe],
  template: `
    @if (isOn() && isUnavailable()) {
      <p role="alert">{{ 'global_error_camera_not_available' | transloco }}</p>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
    }

    :host(.unavailable) {
      background: var(--look-scanner-ground);
    }

    p {
      margin: 0;
      padding: var(--size-XL) var(--look-page-side);
      color: var(--look-paper);
      font: var(--look-text-alert-text);
      text-align: center;
    }
  `,
  host: { id: 'content-scanner', '[class.on]': 'isOn()', '[class.unavailable]': 'isOn() && isUnavailable()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScannerAreaComponent {
  private readonly logFile = inject(FileLogService);
  private readonly scanner = new BarcodeScannerBridge(this.logFile);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly isOn = input(false);
  readonly codeScanned = output<string>();

  protected readonly isUnavailable = signal(false);
  private readonly torch = signal(false);
  readonly isTorchOn = this.torch.asReadonly();

  constructor() {
    toObservable(this.isOn)
      .pipe(
        switchMap((isOn) => (isOn ? this.scan() : EMPTY)),
        filterTruthy(),
        takeUntilDestroyed(inject(DestroyRef)),
      )
      .subscribe((code) => this.codeScanned.emit(code));
  }

  async toggleTorch(): Promise<void> {
    this.torch.set(await this.scanner.toggleTorch());
  }

  private scan(): Observable<string> {
    this.isUnavailable.set(false);
    this.torch.set(false);
    return this.scanner.scan(this.element).pipe(
      catchError((error: unknown) => {
        this.logFile.writeLogError(error, 'scanner');
        this.isUnavailable.set(true);
        return EMPTY;
      }),
    );
  }
}
