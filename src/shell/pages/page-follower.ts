import { Location } from '@angular/common';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { Store } from '@ngxs/store';
import { filter, skip } from 'rxjs';
import { selectApp } from '../../state/app/app.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { firstPage } from './first-page';

/** Shows the page that the state names. Pages opened by a link beside it don't write it. */
@Injectable({ providedIn: 'root' })
export class PageFollower {
  private readonly store = inject(Store);
  private readonly navigation = inject(NavController);
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(Location);
  private readonly loginSubject = inject(LoginSubject);

  start(): void {
    // Until then the page is being drawn, and the screen would be empty. The event doesn't bubble.
    const removeSplash = () => this.document.getElementById('splash')?.remove();
    this.document.addEventListener('ionViewDidEnter', removeSplash, { capture: true, once: true });
    void this.showFirst();
    this.store
      .select(selectApp.currentPage)
      // A logout first empties the state. To follow that too would keep the technician's page for the next one.
      .pipe(skip(1), filter(Boolean))
      .subscribe((page) => this.show(page));
  }

  /** Whatever the address names, there must be a page to begin with. */
  private async showFirst(): Promise<void> {
    const stored = this.store.selectSnapshot(selectApp.currentPage);
    const isLoggedIn = this.loginSubject.value;
    const isShown = await this.navigation.navigateRoot(firstPage(this.location.path(), stored, isLoggedIn));
    if (!isShown) await this.navigation.navigateRoot(isLoggedIn ? '/root-process' : '/login');
  }

  private show(page: string): void {
    void this.navigation.navigateRoot(page);
  }
}
