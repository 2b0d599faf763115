/*
 * Turns logging out and changing the page into actions for the store, so that callers need not
 * know the actions or the addresses of the pages.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { Logout, NavigatePage } from '../../state/app/app.actions';

@Injectable({ providedIn: 'root' })
export class LoginLogoutNavigationService {
  private readonly store = inject(Store);

  navigateToRootProcess(): void {
    this.navigateToPage('/root-process');
  }

  logoutAndNavigateToLogin(): void {
    // Dispatched before the login page is asked for.
    this.store.dispatch(new Logout());
    this.navigateToPage('/login');
  }

  navigateToPage(url: string): void {
    this.store.dispatch(new NavigatePage(url));
  }
}
