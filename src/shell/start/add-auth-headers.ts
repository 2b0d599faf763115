import type { HttpInterceptorFn } from '@angular/common/http';
import { inject, Injector, runInInjectionContext } from '@angular/core';
import { from, switchMap } from 'rxjs';

/** Nothing is asked of the server before the login, so neither is the code for it. */
export const addAuthHeaders: HttpInterceptorFn = (request, next) => {
  const injector = inject(Injector);
  return from(import('../../sync/authentication/auth-header.interceptor')).pipe(
    switchMap(({ authHeaderInterceptor }) =>
      runInInjectionContext(injector, () => authHeaderInterceptor(request, next)),
    ),
  );
};
