import { inject } from '@angular/core';
import { Actions, ofActionDispatched, Store } from '@ngxs/store';
import { filter, firstValueFrom, merge, timer } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectApp } from '../../state/app/app.selectors';
import { ApplyWorkerChange } from '../../state/entities/entities.actions';
import { LoginSubject } from '../../sync/authentication/login-subject';

/** A device whose database has lost everything shows its screens all the same; the server fills them. */
const patienceWithDatabase = 10_000;

/** What must be there before the first screen; runs once the stores are restored. */
export async function prepareStart(): Promise<void> {
  const loginSubject = inject(LoginSubject);
  const firstRecords = inject(Actions).pipe(ofActionDispatched(ApplyWorkerChange));
  loginSubject.checkLogin();
  restoreLanguage(inject(Store), inject(LocalizationService));
  const loggedOut = loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn));
  await firstValueFrom(merge(loggedOut, firstRecords, timer(patienceWithDatabase)));
}

function restoreLanguage(store: Store, localization: LocalizationService): void {
  const language = store.selectSnapshot(selectApp.language);
  if (language) localization.setLanguage(language);
}
