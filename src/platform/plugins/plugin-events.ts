import type { PluginListenerHandle } from '@capacitor/core';
import { Observable } from 'rxjs';

type AddListener<Event> = (listener: (event: Event) => void) => Promise<PluginListenerHandle>;

/** The events of a native plugin; it is listened to while somebody subscribes. */
export function pluginEvents<Event>(addListener: AddListener<Event>): Observable<Event> {
  return new Observable((subscriber) => {
    const listening = addListener((event) => subscriber.next(event));
    listening.catch((error: unknown) => subscriber.error(error));
    return () => void listening.then((handle) => handle.remove()).catch(() => undefined);
  });
}
