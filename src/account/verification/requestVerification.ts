import { catchError, defer, Observable, tap, throwError } from 'rxjs';
import { readPhoneKeys } from '@/account/deviceKeys/readPhoneKeys';
import { readFailure } from '@/account/errors/accountFailure';
import { isLocked } from '@/account/errors/parseChanceError';
import { isUnknown } from '@/change/change';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { type DeviceInfo, readDeviceInfo } from './DeviceInfoContext';
import { loansBesideIndicator, showIndicator } from './loansBesideIndicator';
import { closeStepPage, openStepPage, type StepPageParams } from './pages/stepPages';
import type { SessionParams } from './SessionParams';
import type { TransactionSession } from './transactions/TransactionSession';
import { withoutPasskeyError } from './withoutPasskeyError';

type Kind<Result, Session> = new (params: SessionParams<Result>) => Session & TransactionSession<Result>;

interface Asked {
  /** By which the user recognises this phone in the mails that confirm an action. */
  deviceInfo: DeviceInfo;
  /** Has the server ask for anything but a passkey or a phone's key. Sessions that change such keys take it. */
  ext?: 'other';
}

/** Proofs that have the user wait, without a page of their own. The last one takes the indicator away. */
const waiting = new Set<object>();
const wait = (proof: object) => {
  waiting.add(proof);
  showIndicator();
};
const stopWaiting = (proof: object) => {
  if (waiting.delete(proof) && !waiting.size) ProgressHud.dismiss();
};

/** What went wrong before the action was sent has moved nothing, also where an answer was lost. */
const beforeAction = (error: unknown): unknown =>
  isUnknown(error) && isRecord(error) ? { ...error, message: error.message, isUnknown: false } : error;

/** The same as `requestVerification` for callers that begin anew themselves: fails with `withoutPasskeyError` then. */
export const askForProofOnce = <Result, Session>(
  Proof: Kind<Result, Session>,
  start: (session: Session, asked: Asked) => void,
  withoutPasskey = false,
  /** Who proves it without a passkey may still change their mind. */
  canComeBack = false,
): Observable<Result> =>
  new Observable((subscriber) => {
    const proof = {};
    let session: TransactionSession<Result> | undefined;
    const verifyAnotherWay = () => {
      // An action that is on its way would be done twice.
      if (!session?.hasActed) subscriber.error(withoutPasskeyError);
    };
    const end = () => {
      stopWaiting(proof);
      if (session) closeStepPage(session);
    };
    const ask = (step: StepPageParams) => {
      stopWaiting(proof);
      openStepPage(step);
    };
    const begin = ({ digest, canUseKey }: Awaited<ReturnType<typeof readPhoneKeys>>) => {
      if (subscriber.closed) return;
      const begun = new Proof({
        ...loansBesideIndicator(),
        biometricKeyMd5: digest,
        enablePasskey: canUseKey && !withoutPasskey,
        requestVerifyData: (requestParams) =>
          ask({ requestParams, ...(canComeBack && { verifyAnotherWay }) }),
        requestPasskey: (requestParams) => ask({ requestParams, verifyAnotherWay }),
        onSuccess: (result) => {
          end();
          subscriber.next(result);
          subscriber.complete();
        },
        onError: (error) => {
          end();
          subscriber.error(begun.hasActed ? error : beforeAction(error));
        },
        onCancel: () => {
          // The page that the user leaves closes itself.
          session = undefined;
          subscriber.complete();
        },
      });
      session = begun;
      const deviceInfo = readDeviceInfo(getTradeDependencyInstance().getLocale());
      start(begun, { deviceInfo, ...(withoutPasskey && { ext: 'other' }) });
    };

    wait(proof);
    readPhoneKeys()
      .then(begin)
      .catch((error: unknown) => subscriber.error(beforeAction(error)));
    const leaving = userChange$.subscribe(() => {
      end();
      if (session) session.cancel();
      else subscriber.complete();
    });
    return () => {
      leaving.unsubscribe();
      end();
      session?.cancel();
    };
  });

/** When the servers take answers again that they have refused for a while, by the kind of proof. */
const locks = new Map<unknown, { error: Record<string, unknown>; end: number }>();
userChange$.subscribe(() => locks.clear());

const rememberLock = (Proof: unknown) => (error: unknown) => {
  const { lockTime } = readFailure(error);
  if (isLocked(error) && isRecord(error) && lockTime)
    locks.set(Proof, { error, end: Date.now() + lockTime * 1000 });
};

/** The refusal that would come at the end, with the time that is left of it. */
const lockOf = (Proof: unknown) => {
  const { error = {}, end = 0 } = locks.get(Proof) ?? {};
  const left = Math.ceil((end - Date.now()) / 1000);
  return left > 0 ? { ...error, message: error.message, data: { un_used: 0, incr_ex: left } } : undefined;
};

/**
 * Has the user prove an action, in pages of their own, and gives what its session ends with:
 *
 *     requestVerification(WithdrawSession, (session, { deviceInfo }) => session.start(withdrawal, deviceInfo));
 *
 * Who has no passkey at hand begins anew with codes, and can go back to it. It ends without a value when the user
 * leaves, or is another one. An error tells with `isUnknown` whether the action may have happened all the same, as
 * `change` wants to know.
 */
export const requestVerification = <Result, Session>(
  Proof: Kind<Result, Session>,
  start: (session: Session, asked: Asked) => void,
): Observable<Result> => {
  const prove = (withoutPasskey: boolean): Observable<Result> =>
    askForProofOnce(Proof, start, withoutPasskey, withoutPasskey).pipe(
      catchError((error: unknown) =>
        error === withoutPasskeyError ? prove(!withoutPasskey) : throwError(() => error),
      ),
    );
  return defer(() => {
    // Nobody gets codes only to hear that none is taken.
    const lock = lockOf(Proof);
    return lock ? throwError(() => lock) : prove(false);
  }).pipe(tap({ error: rememberLock(Proof) }));
};
