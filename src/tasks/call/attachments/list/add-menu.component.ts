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

/** The round button that adds a file. Its choices rise above it, over a veil. */
@Component({
  selector: 'oxel-add-menu',
  imports: [TranslocoPipe],
  template: `
    @if (isOpen()) {
      <button
        type="button"
        class="veil"
        tabindex="-1"
        [attr.aria-label]="'common_close' | transloco"
        (click)="isOpen.set(false)"
      ></button>
      <div class="choices">
        @for (source of sources(); track source.from) {
          <button type="button" class="choice" [id]="source.id" (click)="choose(source)">
            <span class="disc"><oxel-icon size="medium" [name]="source.icon" /></span>
            <span class="label">{{ source.label | transloco }}</span>
          </button>
        }
      </div>
    }
    <button
      type="button"
      class="disc main"
      data-test-id="attachmentListOpenMenu"
      [attr.aria-label]="(isOpen() ? 'common_close' : 'service_list_add_service') | transloco"
      [attr.aria-expanded]="isOpen()"
      (click)="isOpen.set(!isOpen())"
    >
      <oxel-icon size="medium" [name]="isOpen() ? 'close' : 'add'" />
    </button>
  `,
  styleUrl: './add-menu.component.css',
  host: { '(keydown.escape)': 'isOpen.set(false)' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddMenuComponent {
  readonly sources = input.required<readonly AddSource[]>();
  readonly chosen = output<AddSource>();

  protected readonly isOpen = signal(false);

  protected choose(source: AddSource): void {
    this.isOpen.set(false);
    this.chosen.emit(source);
  }
}
