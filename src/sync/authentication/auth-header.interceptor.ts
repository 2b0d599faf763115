/*
 * Sends a request on with the headers that AuthService gives for its address, laid over a content
 * type and an Accept header; one marked in its context goes on untouched.
 */
import { HttpContextToken, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, switchMap } from 'rxjs';
import { AuthService } from './auth.service';

/** Set on a request to another system, which then leaves as its sender made it. */
export const SKIP_AUTH_HEADERS = new HttpContextToken(() => false);

export const authHeaderInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.context.get(SKIP_AUTH_HEADERS)) return next(request);
  const contentType = request.headers.get('Content-Type') ?? 'text/plain; charset=UTF-8';
  // inject has to run here, while the injection context still stands, and not inside switchMap.
  return from(inject(AuthService).getHeaders(request.url)).pipe(
    switchMap((headers) =>
      next(
        request.clone({
          setHeaders: { 'Content-Type': contentType, Accept: 'application/json', ...headers },
        }),
      ),
    ),
  );
};
