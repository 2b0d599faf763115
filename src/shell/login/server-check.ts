import { inject, Injectable } from '@angular/core';
import { concat, map, type Observable, of, switchMap, timer } from 'rxjs';
import { PingRequest } from '../../sync/messages/account/ping';
import { RequestService } from '../../sync/queue/request.service';

export type ServerAnswer = 'none wanted' | 'awaited' | 'answers' | 'silent';

const pauseInTyping = 200;

/** Finds out whether a server answers at an address. */
@Injectable({ providedIn: 'root' })
export class ServerCheck {
  private readonly request = inject(RequestService);

  check(address: string): Observable<ServerAnswer> {
    if (!address.trim()) return of('none wanted');
    const answer = timer(pauseInTyping).pipe(
      switchMap(() => this.request.executeRequest(new PingRequest({}), address)),
      map(({ meta }): ServerAnswer => (meta.success ? 'answers' : 'silent')),
    );
    return concat(of<ServerAnswer>('awaited'), answer);
  }
}
