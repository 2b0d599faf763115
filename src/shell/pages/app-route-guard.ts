import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { AddressLink } from '../links/address-link';
import { allowedRoutes } from './first-page';

/** Admits each page only in the login state that it is made for. A refused change leaves the page as it is. */
@Injectable({ providedIn: 'root' })
export class AppRouteGuard {
  private readonly loginSubject = inject(LoginSubject);
  private readonly addressLink = inject(AddressLink);

  canActivate(route: Pick<ActivatedRouteSnapshot, 'url'>): boolean {
    this.addressLink.take();
    const page = this.getUrl(route);
    return this.loginSubject.value ? allowedRoutes.includes(page ?? '') : !page || page === 'login';
  }

  getUrl({ url }: Pick<ActivatedRouteSnapshot, 'url'>): string | undefined {
    return url[0]?.path;
  }
}
