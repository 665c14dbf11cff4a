import { concat, filter, type Observable, tap } from 'rxjs';
import { LocalStorage } from './LocalStorage';

/** Emits the stored response of the last run immediately, then the current one, and stores it. */
export const cachedThenFresh = <Answer>(key: string, asking: Observable<Answer>, isCachedFirst = true) => {
  const copy = LocalStorage.getObject<Answer>(key).pipe(filter((known) => known !== undefined));
  const fresh = asking.pipe(tap((answer) => LocalStorage.setObject(key, answer)));
  return isCachedFirst ? concat(copy, fresh) : fresh;
};
