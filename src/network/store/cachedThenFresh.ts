import { concat, filter, type Observable, tap } from 'rxjs';
import { observableStore } from './observableStore';

/**
 * Emits the stored response of the last run immediately, unless `isCachedFirst` is false, and then the current one. Stores the
 * current one.
 */
export const cachedThenFresh = <Answer>(key: string, request: Observable<Answer>, isCachedFirst = true) => {
  const copy = observableStore.getObject<Answer>(key).pipe(filter((known) => known !== undefined));
  const fresh = request.pipe(tap((answer) => observableStore.setObject(key, answer)));
  return isCachedFirst ? concat(copy, fresh) : fresh;
};
