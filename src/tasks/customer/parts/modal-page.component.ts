/*
 * Lays out a modal as a header, an optional fixed part, a scrolling body and a footer with
 * buttons. The host has no box of its own (display: contents), so these parts become flex items of
 * whatever surrounds it, and the body alone takes up the free height and scrolls. There are two
 * ways out: a footer button is handed to the parent, which has to close the modal itself, while
 * the back arrow dismisses it here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';

/** A page over the screen: its title, what was put in, and the buttons that close it. What is marked `fixed` stays. */
@Component({
  selector: 'oxel-modal-page',
  imports: [IonHeader, IonToolbar, TranslocoPipe, UserTaskFooterComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (canGoBack()) {
          <oxel-button slot="start" [attr.aria-label]="'global_back' | transloco" (buttonClick)="goBack()">
            <oxel-icon slot="icon-only" name="arrow-back" />
          </oxel-button>
        }
        <oxel-title>
          @if (subject(); as subject) {
            <small>{{ heading() | transloco }}</small>
            <span>{{ subject }}</span>
          } @else {
            {{ heading() | transloco }}
          }
        </oxel-title>
      </ion-toolbar>
    </ion-header>
    <ng-content select="[fixed]" />
    <div class="body"><ng-content /></div>
    <oxel-user-task-footer
      [buttons]="buttons()"
      [buttonGroupConfig]="{ align: buttons().length > 1 ? 'space-between' : 'flex-end' }"
      [footerConfig]="{ edge: 'fade' }"
      (footerButtonClick)="press.emit($event)"
    />
  `,
  styles: `
    :host {
      display: contents;
    }

    .body {
      overflow: hidden auto;
      flex: 1 1 auto;
      min-height: 0;
      overscroll-behavior: contain;
    }

    small,
    span {
      display: block;
      white-space: normal;
    }

    small {
      font: var(--look-text-label);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalPageComponent {
  private readonly modals = inject(ModalController);

  /** A translation key. */
  readonly heading = input.required<string>();
  /** What the page is about, as it stands. */
  readonly subject = input<string | null>();
  /**
   * Two or more buttons are spread over the width; a single one stands at the end.
   */
  readonly buttons = input.required<readonly FooterButton[]>();
  /**
   * Without it there is no arrow, and goBack cannot be reached from the template.
   */
  readonly canGoBack = input(false);
  /**
   * Passes on the button as it was given, so the parent can tell several apart by their id.
   */
  readonly press = output<FooterButton>();

  /**
   * Dismisses without data, so the opener gets no result from going back.
   */
  protected goBack(): void {
    void this.modals.dismiss();
  }
}
