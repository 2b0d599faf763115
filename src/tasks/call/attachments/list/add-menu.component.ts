import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin, type ConnectedPosition } from '@angular/cdk/overlay';
import type { BackButtonEvent } from '@ionic/core';
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  input,
  output,
  signal,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { AddSource } from './add-sources';

/** The menu lies over the button, whose place its own last one takes. */
const overButton: ConnectedPosition = {
  originX: 'start',
  originY: 'bottom',
  overlayX: 'start',
  overlayY: 'bottom',
};

/** The kit turns pages with 0. */
const beforePages = 1;

/** The round button that adds a file. Its choices rise above it, over a veil. */
@Component({
  selector: 'oxel-add-menu',
  imports: [CdkConnectedOverlay, CdkOverlayOrigin, CdkTrapFocus, TranslocoPipe],
  template: `
    <button
      #origin="cdkOverlayOrigin"
      cdkOverlayOrigin
      type="button"
      class="disc main"
      aria-haspopup="dialog"
      data-test-id="attachmentListOpenMenu"
      [attr.aria-label]="'service_list_add_service' | transloco"
      [attr.aria-expanded]="isOpen()"
      (click)="isOpen.set(true)"
    >
      <oxel-icon size="medium" name="add" />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayHasBackdrop
      [cdkConnectedOverlayOrigin]="origin"
      [cdkConnectedOverlayOpen]="isOpen()"
      [cdkConnectedOverlayPositions]="positions"
      (backdropClick)="isOpen.set(false)"
      (detach)="isOpen.set(false)"
    >
      <div
        class="choices"
        role="dialog"
        aria-modal="true"
        cdkTrapFocus
        cdkTrapFocusAutoCapture
        [attr.aria-label]="'service_list_add_service' | transloco"
      >
        <button
          type="button"
          class="disc main"
          [attr.aria-label]="'common_close' | transloco"
          (click)="isOpen.set(false)"
        >
          <oxel-icon size="medium" name="close" />
        </button>
        @for (source of sources(); track source.from) {
          <button type="button" class="choice" [id]="source.id" (click)="choose(source)">
            <span class="disc"><oxel-icon size="medium" [name]="source.icon" /></span>
            <span class="label">{{ source.label | transloco }}</span>
          </button>
        }
      </div>
    </ng-template>
  `,
  styleUrl: './add-menu.component.css',
  host: { '(document:ionBackButton)': 'leave($any($event))' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddMenuComponent {
  readonly sources = input.required<readonly AddSource[]>();
  readonly chosen = output<AddSource>();

  protected readonly positions = [overButton];
  protected readonly isOpen = signal(false);

  /** By the phone's own button. */
  protected leave({ detail }: BackButtonEvent): void {
    if (this.isOpen()) detail.register(beforePages, () => this.isOpen.set(false));
  }

  protected choose(source: AddSource): void {
    this.isOpen.set(false);
    this.chosen.emit(source);
  }
}
