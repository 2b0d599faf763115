import { inject } from '@angular/core';
import type { ActivatedRouteSnapshot, Routes } from '@angular/router';
import { AppRouteGuard } from './app-route-guard';

const canActivate = [(route: ActivatedRouteSnapshot) => inject(AppRouteGuard).canActivate(route)];

/** Left out of production builds, with all that it loads. */
const developmentRoutes: Routes = ngDevMode
  ? [{ path: 'gallery', loadComponent: async () => (await import('../gallery/gallery.page')).GalleryPage }]
  : [];

export const routes: Routes = [
  {
    path: 'login',
    canActivate,
    // A configuration link in the address leads here too, also when the page is open already.
    runGuardsAndResolvers: 'always',
    loadComponent: async () => (await import('../login/login.page')).LoginPage,
  },
  {
    path: 'root-process',
    canActivate,
    loadComponent: async () => (await import('../root-process/root-process.page')).RootProcessPage,
  },
  {
    path: 'no-process',
    canActivate,
    loadComponent: async () => (await import('../no-process/no-process.page')).NoProcessPage,
  },
  {
    path: 'settings',
    canActivate,
    loadComponent: async () => (await import('../settings/settings.page')).SettingsPage,
  },
  ...developmentRoutes,
  { path: '**', redirectTo: 'login' },
];
