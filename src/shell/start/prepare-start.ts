import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { StateStorage } from '../../engine/state/state-storage';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectApp } from '../../state/app/app.selectors';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import { Workplace } from '../workplace/workplace';

/** What must be there before the first screen; runs once the stores are restored. */
export async function prepareStart(): Promise<void> {
  const workplace = inject(Workplace);
  const language = inject(Store).selectSnapshot(selectApp.language);
  const localization = inject(LocalizationService);
  await Promise.all([
    isWorkUnderWay(inject(StateStorage)) && workplace.open(),
    language && localization.setLanguage(language),
  ]);
}

/** The engine brings its state into the store only when the workplace opens. */
function isWorkUnderWay(storage: StateStorage): boolean {
  const oxel = storage.getItem('oxel') as OxelEngineStateModel | null;
  return oxel?.currentProcess !== undefined;
}
