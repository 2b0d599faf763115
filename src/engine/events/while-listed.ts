import { Observable, type OperatorFunction, Subscription } from 'rxjs';

/** Follows a stream of its own for each entry of the latest list, from its first list to its last. */
export function whileListed<Entry extends { readonly key: string }, Value>(
  follow: (entry: Entry) => Observable<Value>,
): OperatorFunction<readonly Entry[], Value> {
  return (lists) =>
    new Observable((subscriber) => {
      const followed = new Map<string, Subscription>();

      const leave = (keys: ReadonlySet<string>) => {
        for (const [key, subscription] of followed) {
          if (keys.has(key)) continue;
          followed.delete(key);
          subscription.unsubscribe();
        }
      };
      const enter = (entry: Entry) => {
        if (followed.has(entry.key)) return;
        const subscription = new Subscription();
        // Listed first: what the stream emits at once may bring the next list.
        followed.set(entry.key, subscription);
        subscription.add(
          follow(entry).subscribe({
            next: (value) => subscriber.next(value),
            error: (error) => subscriber.error(error),
          }),
        );
      };

      subscriber.add(() => leave(new Set()));
      subscriber.add(
        lists.subscribe({
          next: (entries) => {
            leave(new Set(entries.map(({ key }) => key)));
            entries.forEach(enter);
          },
          error: (error) => subscriber.error(error),
          complete: () => subscriber.complete(),
        }),
      );
    });
}
