import { inject, Injectable } from '@angular/core';
import {
  concat,
  defaultIfEmpty,
  EMPTY,
  filter,
  from,
  merge,
  type Observable,
  of,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import { PingRequest } from '../../sync/messages/account/ping';
import { RequestService } from '../../sync/queue/request.service';

export interface CheckedServer {
  readonly answer: 'none wanted' | 'awaited' | 'answers' | 'silent';
  /** Where it answers: the whole address, whatever was left out or typed beside it. */
  readonly url: string;
}

const pauseInTyping = 200;
/** Milliseconds in which a secure connection stands also where the network is poor. */
const patience = 3000;
const silent: CheckedServer = { answer: 'silent', url: '' };

/** Finds out whether a server answers at an address. */
@Injectable({ providedIn: 'root' })
export class ServerCheck {
  private readonly request = inject(RequestService);

  check(address: string): Observable<CheckedServer> {
    const urls = possibleUrls(address);
    if (!urls.length) return of({ answer: 'none wanted', url: '' });
    const answer = timer(pauseInTyping).pipe(switchMap(() => this.findAnswering(urls)));
    return concat(of<CheckedServer>({ answer: 'awaited', url: '' }), answer);
  }

  /** A secure port may be silent for long: the plain one is asked beside it, and gives way if it answers after all. */
  private findAnswering([preferred, other]: readonly string[]): Observable<CheckedServer> {
    const first = from(this.ask(preferred));
    const isFirstThere = first.pipe(filter(isThere));
    const second = merge(first, timer(patience)).pipe(
      take(1),
      switchMap(() => (other ? this.ask(other) : EMPTY)),
      takeUntil(isFirstThere),
    );
    return merge(first, second).pipe(filter(isThere), defaultIfEmpty(silent));
  }

  private async ask(url: string): Promise<CheckedServer> {
    const { meta } = await this.request.executeRequest(new PingRequest({}), url);
    return meta.success ? { answer: 'answers', url } : silent;
  }
}

function isThere({ answer }: CheckedServer): boolean {
  return answer === 'answers';
}

/** Nobody likes to type "https://" on a phone. A secure connection is tried first. */
function possibleUrls(typed: string): readonly string[] {
  const address = typed.trim();
  if (!address) return [];
  return /^https?:\/\//i.test(address) ? [address] : [`https://${address}`, `http://${address}`];
}
