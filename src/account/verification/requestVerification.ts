import { catchError, defer, type Observable, throwError } from 'rxjs';
import { isLocked, readFailure } from '@/account/errors/accountFailure';
import { lockedText } from '@/account/errors/lockedText';
import { $st } from '@/base/texts/translate';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { otherMethodError } from './otherMethodError';
import { type SessionConstructor, type StartOptions, verifyWithoutSwitching } from './verifyWithoutSwitching';

/** Errors of locked accounts by session class, and the end of each lock in milliseconds. */
const locks = new Map<unknown, { error: Record<string, unknown>; end: number }>();
userChange$.subscribe(() => locks.clear());

/** Saves the lock, and replaces the error's message, which is about the last code, by one about the lock. */
const handleLock =
  (SessionClass: unknown) =>
  (error: unknown): Observable<never> => {
    if (!isLocked(error) || !isRecord(error)) return throwError(() => error);
    const { lockTime } = readFailure(error);
    if (lockTime) locks.set(SessionClass, { error, end: Date.now() + lockTime * 1000 });
    return throwError(() => ({ ...error, message: lockedText($st, error) }));
  };

/** The error of a locked account with the remaining time. Undefined if it isn't locked. */
const remainingLockOf = (SessionClass: unknown) => {
  const lock = locks.get(SessionClass);
  if (!lock) return undefined;
  const secondsLeft = Math.ceil((lock.end - Date.now()) / 1000);
  // `un_used`: remaining attempts. `incr_ex`: seconds until the account is unlocked.
  return secondsLeft > 0 ? { ...lock.error, data: { un_used: 0, incr_ex: secondsLeft } } : undefined;
};

/**
 * Verifies an action on separate pages, and emits the result of its session:
 * requestVerification(WithdrawSession, (session, { deviceInfo }) => session.start(withdrawal, deviceInfo));
 * Users can switch between passkey and codes. Completes without a value if the user cancels or signs out. The `isUnknown` of an
 * error is true if the action may have succeeded, as `change` requires.
 */
export const requestVerification = <Result, Session>(
  SessionClass: SessionConstructor<Result, Session>,
  start: (session: Session, options: StartOptions) => void,
): Observable<Result> => {
  // `verifyWithoutSwitching` verifies with one method: a passkey, or codes. It fails with `otherMethodError` when the user
  // switches, and this starts again with the other method. The page for the passkey always has a link to the codes. `canSwitchBack`
  // adds the link to the passkey to the pages for codes, if the user has come from there.
  const verify = (withoutPasskey: boolean): Observable<Result> =>
    verifyWithoutSwitching(SessionClass, start, { withoutPasskey, canSwitchBack: withoutPasskey }).pipe(
      catchError((error: unknown) =>
        error === otherMethodError ? verify(!withoutPasskey) : throwError(() => error),
      ),
    );
  return defer(() => {
    // Don't send codes that would be rejected.
    const lock = remainingLockOf(SessionClass);
    return lock ? throwError(() => lock) : verify(false);
  }).pipe(catchError(handleLock(SessionClass)));
};
