/*
 * Lays out a page with a header, a body and a footer, and leaves the content to its parent.
 * Projected children marked with the `footer` attribute go to the button group at the foot; the
 * rest land in the grid of the body, in the order the parent wrote them. It holds no data of a
 * pause and reports just the press on the back button.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** The page that a pause is entered on: a way back, its fields, and at its foot what was put in as `footer`. */
@Component({
  selector: 'oxel-pause-form',
  imports: [IonContent, IonHeader, IonToolbar, TranslocoPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <oxel-button slot="start" [attr.aria-label]="'global_back' | transloco" (buttonClick)="back.emit()">
          <oxel-icon slot="icon-only" name="arrow-back" />
        </oxel-button>
        <oxel-title>{{ heading() }}</oxel-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <div class="fields"><ng-content /></div>
    </ion-content>
    <oxel-footer edge="fade">
      <oxel-button-group align="space-between" wrap="nowrap"
        ><ng-content select="[footer]"
      /></oxel-button-group>
    </oxel-footer>
  `,
  styles: `
    :host {
      display: contents;
    }

    .fields {
      display: grid;
      gap: 12px;
      max-width: var(--look-page-widest);
      margin: 0 auto;
      padding: var(--size-L) var(--look-page-side);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PauseFormComponent {
  readonly heading = input.required<string>();
  /**
   * Closes nothing by itself; both modals answer it with `closeModal()` and no result.
   */
  readonly back = output();
}
