import { inject } from '@angular/core';
import type { ActivatedRouteSnapshot, Routes } from '@angular/router';
import { AppRouteGuard } from './app-route-guard';

const canActivate = [(route: ActivatedRouteSnapshot) => inject(AppRouteGuard).canActivate(route)];

export const routes: Routes = [
  {
    path: 'login',
    canActivate,
    loadComponent: async () => (await import('../login/login.page')).LoginPage,
  },
  {
    path: 'root-process',
    canActivate,
    loadComponent: async () => (await import('../root-process/root-process.page')).RootProcessPage,
  },
  { path: '**', redirectTo: 'login' },
];
