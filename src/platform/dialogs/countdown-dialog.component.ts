import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PopoverController } from '../overlays/popover-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { map, takeWhile, timer } from 'rxjs';
import { DialogComponent } from './dialog.component';

/** What the popover closes with. */
export interface CountdownResult {
  /** False when the button came first. */
  readonly countdownFinished: boolean;
}

/** Says what will happen when the time is up, and lets the user prevent it. Its texts are translation keys. */
@Component({
  selector: 'oxel-countdown-dialog',
  imports: [DialogComponent, TranslocoPipe],
  template: `
    <oxel-dialog
      [header]="header() | transloco"
      [message]="message() | transloco: { Seconds: remaining() }"
      [button]="button() | transloco"
      (buttonClicked)="close(false)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CountdownDialogComponent implements OnInit {
  private readonly popovers = inject(PopoverController);
  private readonly destroyed = inject(DestroyRef);

  readonly header = input.required<string>();
  /** Its `{{Seconds}}` are those that remain. */
  readonly message = input.required<string>();
  readonly button = input.required<string>();
  readonly seconds = input(5);

  protected readonly remaining = signal(0);

  ngOnInit(): void {
    const end = Date.now() + 1000 * this.seconds();
    // By the clock, since a phone that sleeps keeps back its ticks.
    timer(0, 1000)
      .pipe(
        map(() => Math.max(0, Math.round((end - Date.now()) / 1000))),
        takeWhile((seconds) => seconds > 0, true),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe((seconds) => this.show(seconds));
  }

  protected close(countdownFinished: boolean): void {
    const result: CountdownResult = { countdownFinished };
    void this.popovers.dismiss(result);
  }

  private show(remaining: number): void {
    this.remaining.set(remaining);
    if (!remaining) this.close(true);
  }
}
