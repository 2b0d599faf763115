import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';

/** A page over the screen: its bar, its list, and at its foot what was put in as `footer`. */
@Component({
  selector: 'oxel-material-modal',
  imports: [IonHeader, IonToolbar, TranslocoPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (hasWayBack()) {
          <oxel-button
            slot="start"
            data-test-id="materialModalBack"
            [attr.aria-label]="'global_back' | transloco"
            (buttonClick)="back.emit()"
          >
            <oxel-icon slot="icon-only" name="arrow-back" data-way-out />
          </oxel-button>
        }
        <oxel-title>{{ heading() | transloco }}</oxel-title>
        <ng-content select="[bar]" />
      </ion-toolbar>
      <ng-content select="ion-toolbar" />
    </ion-header>
    <ng-content />
    <ng-content select="[footer]" />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialModalComponent {
  /** A translation key. */
  readonly heading = input.required<string>();
  readonly hasWayBack = input(true);
  readonly back = output();
}
