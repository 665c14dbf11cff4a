import { defer, filter, map, type Observable, takeUntil } from 'rxjs';
import { cachedThenFresh } from '@/network/store/cachedThenFresh';
import { userChange$ } from '@/network/user/userChange';
import { accountInfo } from './accountInfo';
import { isSignInTemporary } from './signInType';

/**
 * Emits the user's last stored response, then the new one. Callers that keep the value must clear it on `userChange$`.
 * `isStoredFirst`: false skips the stored response.
 */
export const storedThenFresh = <Value>(
  key: string,
  request: Observable<Value>,
  isStoredFirst = true,
): Observable<Value> =>
  defer(() => {
    const { userId } = accountInfo.read();
    // Don't store responses that arrive after a sign-out.
    const responseOfUser = request.pipe(takeUntil(userChange$));
    // The sign-in ends with the browser, so nothing of the user may remain.
    if (isSignInTemporary()) return responseOfUser;
    const withUserId = responseOfUser.pipe(map((answer) => ({ userId, answer })));
    return cachedThenFresh(key, withUserId, isStoredFirst).pipe(
      filter((copy) => copy.userId === userId),
      map(({ answer }) => answer),
    );
  });
