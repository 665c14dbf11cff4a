import { defer, filter, map, type Observable, takeUntil } from 'rxjs';
import { copyFirst } from '@/network/store/copyFirst';
import { userChange$ } from '@/network/user/userChange';
import { accountInfo } from './accountInfo';
import { endsWithBrowser } from './sessionEnd';

/**
 * What a user was told last, at once and also without a line, then the fresh answer. Nobody else sees it; whoever keeps
 * something here forgets it on `userChange$`. Who isn't to be remembered leaves nothing, whatever happens to their browser.
 */
export const storedForUser = <Answer>(
  key: string,
  asking: Observable<Answer>,
  isWanted = true,
): Observable<Answer> =>
  defer(() => {
    const { userId } = accountInfo.read();
    // What arrives after they have gone would stay on the phone.
    const own = asking.pipe(takeUntil(userChange$));
    if (endsWithBrowser()) return own;
    const owned = own.pipe(map((answer) => ({ userId, answer })));
    return copyFirst(key, owned, isWanted).pipe(
      filter((copy) => copy.userId === userId),
      map(({ answer }) => answer),
    );
  });
