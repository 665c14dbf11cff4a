import { catchError, defer, Observable, throwError } from 'rxjs';
import { readPhoneKeys } from '@/account/deviceKeys/readPhoneKeys';
import { isLocked, readFailure } from '@/account/errors/accountFailure';
import { lockedText } from '@/account/errors/lockedText';
import { $st } from '@/base/texts/translate';
import { isUnknown } from '@/change/change';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { dependenciesWithIndicator, showPassiveIndicator } from './dependenciesWithIndicator';
import { type DeviceInfo, readDeviceInfo } from './DeviceInfoContext';
import { closeStepPage, openStepPage, type StepPageParams } from './pages/stepPages';
import type { SessionParams } from './SessionParams';
import type { TransactionSession } from './transactions/TransactionSession';
import { withoutPasskeyError } from './withoutPasskeyError';

type SessionConstructor<Result, Session> = new (
  params: SessionParams<Result>,
) => Session & TransactionSession<Result>;

interface StartOptions {
  /** Device data in security emails, by which users recognise the device. */
  deviceInfo: DeviceInfo;
  /**
   * Set after the user has switched to codes. Sessions that change passkeys or device keys must send it; the others derive it
   * from `enablePasskey`.
   */
  ext?: 'other';
}

/** Verifications that show the progress indicator. The last one hides it. */
const verificationsInProgress = new Set<object>();
const showProgress = (verification: object) => {
  verificationsInProgress.add(verification);
  showPassiveIndicator();
};
const hideProgress = (verification: object) => {
  if (verificationsInProgress.delete(verification) && !verificationsInProgress.size) ProgressHud.dismiss();
};

/** Errors before the action was sent never leave its outcome unknown. Spreading an Error omits its `message`, so it is copied. */
const withKnownOutcome = (error: unknown): unknown =>
  isUnknown(error) && isRecord(error) ? { ...error, message: error.message, isUnknown: false } : error;

/**
 * Verifies an order. If the user switches between passkey and codes, it fails with `withoutPasskeyError`, and the caller has to
 * call it again with the other value of `withoutPasskey`. For all other actions, `requestVerification` does that.
 */
export const verifyWithoutSwitching = <Result, Session>(
  SessionClass: SessionConstructor<Result, Session>,
  start: (session: Session, options: StartOptions) => void,
  withoutPasskey = false,
  /** Offers to switch from codes to the passkey. The opposite way is always offered. */
  canSwitchBack = false,
): Observable<Result> =>
  new Observable((subscriber) => {
    const verification = {};
    let session: TransactionSession<Result> | undefined;
    const verifyAnotherWay = () => {
      // The action was already sent, and a second verification would repeat it.
      if (!session?.hasActed) subscriber.error(withoutPasskeyError);
    };
    const finish = () => {
      hideProgress(verification);
      if (session) closeStepPage(session);
    };
    const openPage = (step: StepPageParams) => {
      hideProgress(verification);
      openStepPage(step);
    };
    const startSession = ({ digest, canUseKey }: Awaited<ReturnType<typeof readPhoneKeys>>) => {
      if (subscriber.closed) return;
      const newSession = new SessionClass({
        ...dependenciesWithIndicator(),
        biometricKeyMd5: digest,
        enablePasskey: canUseKey && !withoutPasskey,
        requestVerifyData: (requestParams) =>
          openPage({ requestParams, ...(canSwitchBack && { verifyAnotherWay }) }),
        requestPasskey: (requestParams) => openPage({ requestParams, verifyAnotherWay }),
        onSuccess: (result) => {
          finish();
          subscriber.next(result);
          subscriber.complete();
        },
        onError: (error) => {
          finish();
          subscriber.error(newSession.hasActed ? error : withKnownOutcome(error));
        },
        onCancel: () => {
          // The page closes itself when the user leaves it.
          session = undefined;
          subscriber.complete();
        },
      });
      session = newSession;
      const deviceInfo = readDeviceInfo(getTradeDependencyInstance().getLocale());
      start(newSession, { deviceInfo, ...(withoutPasskey && { ext: 'other' }) });
    };

    showProgress(verification);
    readPhoneKeys()
      .then(startSession)
      .catch((error: unknown) => subscriber.error(withKnownOutcome(error)));
    const userChangeSubscription = userChange$.subscribe(() => {
      finish();
      if (session) session.cancel();
      else subscriber.complete();
    });
    return () => {
      userChangeSubscription.unsubscribe();
      finish();
      session?.cancel();
    };
  });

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
  const { error = {}, end: unlockTime = 0 } = locks.get(SessionClass) ?? {};
  const secondsLeft = Math.ceil((unlockTime - Date.now()) / 1000);
  // `un_used`: remaining attempts. `incr_ex`: seconds until the account is unlocked.
  return secondsLeft > 0 ? { ...error, data: { un_used: 0, incr_ex: secondsLeft } } : undefined;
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
  const verify = (withoutPasskey: boolean): Observable<Result> =>
    // The last argument: after switching to codes, users can switch back.
    verifyWithoutSwitching(SessionClass, start, withoutPasskey, withoutPasskey).pipe(
      catchError((error: unknown) =>
        error === withoutPasskeyError ? verify(!withoutPasskey) : throwError(() => error),
      ),
    );
  return defer(() => {
    // Don't send codes that would be rejected.
    const lock = remainingLockOf(SessionClass);
    return lock ? throwError(() => lock) : verify(false);
  }).pipe(catchError(handleLock(SessionClass)));
};
