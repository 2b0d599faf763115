/*
 * Shows one room of samples at a time beneath a row of segments, and a log of the events that the
 * samples emit. The `room` signal holds the chosen segment value and decides what the template
 * renders: two fixed names have a component of their own, other names are looked up among the
 * rooms. Events from the list samples and the exhibits pass through `note` into the `log` signal,
 * which the list at the bottom prints.
 */
import { CUSTOM_ELEMENTS_SCHEMA, ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { IonContent, IonHeader, IonLabel, IonSegment, IonSegmentButton, IonToolbar } from '@ionic/angular';
import { ExhibitComponent, type LoggedEvent } from './exhibit.component';
import { exhibitRooms } from './exhibits';
import { KitSamplesComponent } from './kit-samples.component';
import { ListSamplesComponent } from './list-samples.component';

/** Every component of the application with its members and what it tells; development builds only. */
@Component({
  selector: 'oxel-gallery',
  imports: [
    ExhibitComponent,
    IonContent,
    IonHeader,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonToolbar,
    KitSamplesComponent,
    ListSamplesComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar><oxel-title>Gallery</oxel-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-segment scrollable [value]="room()" (ionChange)="room.set($event.detail.value)">
        <ion-segment-button value="Kit"><ion-label>Kit</ion-label></ion-segment-button>
        <ion-segment-button value="Tables"><ion-label>Tables</ion-label></ion-segment-button>
        @for (room of rooms; track room.name) {
          <ion-segment-button [value]="room.name">
            <ion-label>{{ room.name }}</ion-label>
          </ion-segment-button>
        }
      </ion-segment>
      <main [attr.data-room]="room()">
        @if (room() === 'Kit') {
          <oxel-kit-samples />
        } @else if (room() === 'Tables') {
          <oxel-list-samples (told)="note($event)" />
        }
        @for (shown of rooms; track shown.name) {
          @if (shown.name === room()) {
            @for (exhibit of shown.exhibits; track exhibit.tag) {
              <oxel-exhibit [id]="exhibit.tag" [exhibit]="exhibit" (told)="note($event)" />
            }
          }
        }
      </main>
    </ion-content>
    <ol class="log" aria-label="Events">
      @for (event of log(); track $index) {
        <li>
          <b>{{ event.tag }}</b> {{ event.name }} {{ event.detail }}
        </li>
      }
    </ol>
  `,
  styleUrl: './gallery.page.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GalleryPage {
  /**
   * A room's name is its segment value and its track key at once, so names must be unique and
   * differ from 'Kit' and 'Tables', which the template writes out itself.
   */
  protected readonly rooms = exhibitRooms;
  /**
   * Takes the segment's value unchecked, hence unknown. A value that matches no name leaves the
   * main area empty.
   */
  protected readonly room = signal<unknown>('Kit');
  protected readonly log = signal<LoggedEvent[]>([]);

  protected note(event: LoggedEvent): void {
    // Newest first and capped at 50: the 51st event takes index 0 and the oldest drops out.
    this.log.update((earlier) => [event, ...earlier].slice(0, 50));
  }
}
