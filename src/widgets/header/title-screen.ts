import { effect, inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { HeaderService } from './header.service';

type Translate = (key: string) => string;

/**
 * Gives the page the title of a screen while its activity is the current one: a translation key, or what is put
 * together of several.
 */
export function titleScreen(
  activity: Signal<{ readonly guid: string } | undefined>,
  title: string | ((translate: Translate) => string),
): void {
  const headers = inject(HeaderService);
  const localization = inject(LocalizationService);
  const language = toSignal(localization.translationChanged);
  const translate: Translate = (key) => localization.translate(key);
  effect(() => {
    language();
    const guid = activity()?.guid;
    if (guid)
      headers.registerHeaderTitle(guid, typeof title === 'string' ? translate(title) : title(translate));
  });
}
