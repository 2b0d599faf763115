import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { LocalizationService } from '../../platform/localisation/localization.service';
import type { HeaderMenuItem } from './header-buttons';
import { HeaderService } from './header.service';

/** The entries of a menu in the page's header. The choice reaches the screen like a tap on a button of its own. */
@Component({
  selector: 'oxel-menu-popover',
  template: `
    <oxel-context-menu
      [options]="options()"
      (kvxContextMenuSelection)="header.triggerActionButtonEvent($any($event).detail.option.id)"
    />
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuPopoverComponent {
  private readonly localization = inject(LocalizationService);
  protected readonly header = inject(HeaderService);

  readonly list = input.required<readonly HeaderMenuItem[]>();

  protected readonly options = computed(() =>
    this.list().map(({ value, label, icon }) => ({
      id: value,
      icon,
      label: this.localization.translate(label),
    })),
  );
}
