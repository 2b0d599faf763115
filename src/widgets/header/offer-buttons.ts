import { computed, effect, inject, type Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { HeaderActionButton, HeaderActionButtonEvent } from './header-buttons';
import { HeaderService } from './header.service';

/** Puts buttons into the page's header while the activity of a screen is the current one, and hears their taps. */
export function offerButtons(
  activity: Signal<{ readonly guid: string } | undefined>,
  buttons: () => readonly HeaderActionButton[],
  pressed: (event: HeaderActionButtonEvent) => void,
): void {
  const headers = inject(HeaderService);
  const guid = computed(() => activity()?.guid ?? '');
  effect(() => {
    if (guid()) headers.registerActionButtons(guid(), buttons());
  });
  toObservable(guid)
    .pipe(
      switchMap((current) => headers.getActionButtonsEvents(current)),
      takeUntilDestroyed(),
    )
    .subscribe(pressed);
}
