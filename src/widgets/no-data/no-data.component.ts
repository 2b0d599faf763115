/*
 * Shows one translated text and turns both style inputs into class names on the host, "normal
 * default" unless the user of it says otherwise.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';

/** Stands where a list would be. */
@Component({
  selector: 'oxel-no-data',
  imports: [TranslocoPipe],
  template: `{{ label() | transloco }}`,
  styleUrl: './no-data.component.css',
  host: { '[class]': "size() + ' ' + appearance()" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoDataComponent {
  /**
   * Becomes a class name as it stands.
   */
  readonly size = input<'small' | 'normal' | 'large'>('normal');
  /** A translation key. */
  readonly label = input('no_data_available');
  readonly appearance = input<'default' | 'error'>('default');
}
