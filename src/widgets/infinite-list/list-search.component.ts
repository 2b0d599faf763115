/*
 * Keeps a search bar and its host in step: what the bar reports goes into the two-way model, and
 * the model goes back to the bar as its value.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, model } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';

/** Searches the list below it. */
@Component({
  selector: 'oxel-list-search',
  imports: [TranslocoPipe],
  template: `
    <oxel-searchbar
      mode="ios"
      [debounce]="300"
      [placeholder]="'default_searchbar_placeholder' | transloco"
      [value]="text()"
      (ionChange)="text.set($any($event).detail.value ?? '')"
    />
  `,
  styles: `
    :host {
      display: block;
      flex: none;
      padding: 12px var(--look-page-side);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListSearchComponent {
  /**
   * A change without a value is stored as the empty string, never as null.
   */
  readonly text = model('');
}
