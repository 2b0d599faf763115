import { DOCUMENT, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { giveWay } from '../../core/utility/functions/give-way';
import { StateStorage } from '../../engine/state/state-storage';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectApp } from '../../state/app/app.selectors';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import { AddressLink } from '../links/address-link';
import { Workplace } from '../workplace/workplace';

/** What must be there before the first screen; runs once the stores are restored. */
export async function prepareStart(): Promise<void> {
  const workplace = inject(Workplace);
  const isAtWork = isWorkUnderWay(inject(StateStorage));
  // Where a server is known, the user may be asked first, which needs a page.
  const isNew = !inject(Store).selectSnapshot(selectApp.serverUrl);
  if (!isAtWork && isNew) inject(AddressLink).take();
  await Promise.all([isAtWork && workplace.open(), restoreLanguage()]);
  // The page is drawn in a piece of its own: a slow phone can answer before.
  await giveWay();
}

function restoreLanguage(): Promise<void> | undefined {
  const { documentElement } = inject(DOCUMENT);
  const localization = inject(LocalizationService);
  // Words are parted by the rules of the page's language.
  localization.translationChanged.subscribe((language) => (documentElement.lang = language));
  const stored = inject(Store).selectSnapshot(selectApp.language);
  return stored ? localization.setLanguage(stored) : undefined;
}

/** The engine brings its state into the store only when the workplace opens. */
function isWorkUnderWay(storage: StateStorage): boolean {
  const oxel = storage.getItem('oxel') as OxelEngineStateModel | null;
  return oxel?.currentProcess !== undefined;
}
