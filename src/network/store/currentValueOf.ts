import type { Observable } from 'rxjs';

/** Returns the value that an observable emits synchronously, such as those of the app's stores. */
export const currentValueOf = <T>(stream: Observable<T>): T | undefined => {
  let value: T | undefined;
  stream.subscribe({ next: (next) => (value = next), error: () => {} }).unsubscribe();
  return value;
};
