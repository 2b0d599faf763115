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
import { catchError, defer, EMPTY, Observable, switchMap } from 'rxjs';
import { activeWhile, filterTruthy } from '../../core/utility/functions/streams';
import { FileLogService } from '../../storage/log/file-log.service';
import { BarcodeScannerBridge } from '../plugins/barcode-scanner/barcode-scanner-bridge';

/** More than nothing: the last that is told of a step that slides away is a sliver at the edge of the page. */
const hardlyAnything = 0.01;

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
        switchMap((isOn) => (isOn ? defer(() => this.scan()).pipe(activeWhile(this.inSight())) : EMPTY)),
        filterTruthy(),
        takeUntilDestroyed(inject(DestroyRef)),
      )
      .subscribe((code) => this.codeScanned.emit(code));
  }

  async toggleTorch(): Promise<void> {
    this.torch.set(await this.scanner.toggleTorch());
  }

  /**
   * A screen that something else has taken the place of is kept as it was, and no longer told to turn the camera off:
   * it would take what is scanned elsewhere for its own.
   */
  private inSight(): Observable<boolean> {
    return new Observable<boolean>((subscriber) => {
      const observer = new IntersectionObserver(
        (entries) => subscriber.next((entries.at(-1)?.intersectionRatio ?? 0) >= hardlyAnything),
        { threshold: hardlyAnything },
      );
      observer.observe(this.element);
      return () => observer.disconnect();
    });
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
