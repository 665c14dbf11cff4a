import { concat, filter, type Observable, tap } from 'rxjs';
import { LocalStorage } from './LocalStorage';

/** What the last run was told, at once and also without a connection, then the fresh answer, which is kept for the next. */
export const copyFirst = <Answer>(key: string, asking: Observable<Answer>, isWanted = true) => {
  const copy = LocalStorage.getObject<Answer>(key).pipe(filter((known) => known !== undefined));
  const fresh = asking.pipe(tap((answer) => LocalStorage.setObject(key, answer)));
  return isWanted ? concat(copy, fresh) : fresh;
};
