import type { Observable } from 'rxjs';

/** What a stream has to say at once, as the app's stores do. */
export const currentValueOf = <T>(stream: Observable<T>): T | undefined => {
  let value: T | undefined;
  stream.subscribe({ next: (next) => (value = next), error: () => {} }).unsubscribe();
  return value;
};
