import { effect, inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { HeaderService } from './header.service';

/** Gives the page the title of a screen, a translation key, while its activity is the current one. */
export function titleScreen(activity: Signal<{ readonly guid: string } | undefined>, title: string): void {
  const headers = inject(HeaderService);
  const localization = inject(LocalizationService);
  const language = toSignal(localization.translationChanged);
  effect(() => {
    language();
    const guid = activity()?.guid;
    if (guid) headers.registerHeaderTitle(guid, localization.translate(title));
  });
}
