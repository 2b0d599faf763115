import { inject, Injectable } from '@angular/core';
import { concat, type Observable, of, switchMap, timer } from 'rxjs';
import { PingRequest } from '../../sync/messages/account/ping';
import { RequestService } from '../../sync/queue/request.service';

export interface CheckedServer {
  readonly answer: 'none wanted' | 'awaited' | 'answers' | 'silent';
  /** Where it answers: the whole address, whatever was left out or typed beside it. */
  readonly url: string;
}

const pauseInTyping = 200;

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

  private async findAnswering(urls: readonly string[]): Promise<CheckedServer> {
    for (const url of urls) {
      const { meta } = await this.request.executeRequest(new PingRequest({}), url);
      if (meta.success) return { answer: 'answers', url };
    }
    return { answer: 'silent', url: '' };
  }
}

/** Nobody likes to type "https://" on a phone. A secure connection is tried first. */
function possibleUrls(typed: string): readonly string[] {
  const address = typed.trim();
  if (!address) return [];
  return /^https?:\/\//i.test(address) ? [address] : [`https://${address}`, `http://${address}`];
}
