import { TestBed } from '@angular/core/testing';
import { UrlSegment } from '@angular/router';
import { BehaviorSubject } from 'rxjs';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { AddressLink } from '../links/address-link';
import { AppRouteGuard } from './app-route-guard';

it.each([
  [undefined, false, true],
  ['login', false, true],
  ['no-process', true, false],
  ['root-process', true, false],
  ['settings', true, false],
])('the page %s opens for a logged-in user: %s, for others: %s', (path, loggedIn, loggedOut) => {
  const loginSubject = new BehaviorSubject(true);
  const guard = TestBed.configureTestingModule({
    providers: [
      { provide: LoginSubject, useValue: loginSubject },
      { provide: AddressLink, useValue: { take: vi.fn() } },
    ],
  }).inject(AppRouteGuard);
  const route = { url: path ? [new UrlSegment(path, {})] : [] };
  expect(guard.canActivate(route)).toBe(loggedIn);
  loginSubject.next(false);
  expect(guard.canActivate(route)).toBe(loggedOut);
});
