import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, firstValueFrom, merge, timer } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectApp } from '../../state/app/app.selectors';
import { DatabaseService } from '../../storage/database.service';
import { LoginSubject } from '../../sync/authentication/login-subject';

/** Behind a database that answers nothing at all, the screens show without their records. */
const patienceWithDatabase = 10_000;

/** What must be there before the first screen; runs once the stores are restored. */
export async function prepareStart(): Promise<void> {
  const loginSubject = inject(LoginSubject);
  const { appStarted } = inject(DatabaseService);
  loginSubject.checkLogin();
  restoreLanguage(inject(Store), inject(LocalizationService));
  const loggedOut = loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn));
  await firstValueFrom(merge(loggedOut, appStarted, timer(patienceWithDatabase)));
}

function restoreLanguage(store: Store, localization: LocalizationService): void {
  const language = store.selectSnapshot(selectApp.language);
  if (language) localization.setLanguage(language);
}
