import { Observable } from 'rxjs';
import { readUsableKeys } from '@/account/deviceKeys/readUsableKeys';
import { isUnknown } from '@/change/change';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { dependenciesWithIndicator, showPassiveIndicator } from './dependenciesWithIndicator';
import { type DeviceInfo, readDeviceInfo } from './DeviceInfoContext';
import { otherMethodError } from './otherMethodError';
import { closeStepPage, openStepPage, type StepPageParams } from './pages/stepPages';
import type { SessionParams } from './SessionParams';
import type { TransactionSession } from './transactions/TransactionSession';

export type SessionConstructor<Result, Session> = new (
  params: SessionParams<Result>,
) => Session & TransactionSession<Result>;

export interface StartOptions {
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

interface MethodOptions {
  /** The server must ask for codes, and neither for a passkey nor for the device's key. */
  withoutPasskey?: boolean;
  /** Offers to switch from codes to the passkey. The opposite way is always offered. */
  canSwitchBack?: boolean;
}

/**
 * Verifies an action with one method: the passkey (or the device's key), or codes. If the user switches to the other method, this
 * fails with `otherMethodError`, and the caller has to call it again with the other value of `withoutPasskey`. For all actions
 * except orders, `requestVerification` does that.
 */
export const verifyWithoutSwitching = <Result, Session>(
  SessionClass: SessionConstructor<Result, Session>,
  start: (session: Session, options: StartOptions) => void,
  { withoutPasskey = false, canSwitchBack = false }: MethodOptions = {},
): Observable<Result> =>
  new Observable((subscriber) => {
    const verification = {};
    let session: TransactionSession<Result> | undefined;
    const verifyAnotherWay = () => {
      // The action was already sent, and a second verification would repeat it.
      if (!session?.hasActed) subscriber.error(otherMethodError);
    };
    const finish = () => {
      hideProgress(verification);
      if (session) closeStepPage(session);
    };
    const openPage = (step: StepPageParams) => {
      hideProgress(verification);
      openStepPage(step);
    };
    const startSession = ({ digest, canUseKey }: Awaited<ReturnType<typeof readUsableKeys>>) => {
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
          // `complete` calls `finish`, which would close the page of `session`. But the user is already leaving that page, and
          // closing it twice could close the page below, too.
          session = undefined;
          subscriber.complete();
        },
      });
      session = newSession;
      const deviceInfo = readDeviceInfo(getTradeDependencyInstance().getLocale());
      start(newSession, { deviceInfo, ...(withoutPasskey && { ext: 'other' }) });
    };

    showProgress(verification);
    readUsableKeys()
      .then(startSession)
      .catch((error: unknown) => subscriber.error(withKnownOutcome(error)));
    const userChangeSubscription = userChange$.subscribe(() => {
      finish();
      // `cancel` leads to `onCancel`, which completes. If the action was already sent, its outcome is still reported.
      if (session) session.cancel();
      else subscriber.complete();
    });
    return () => {
      userChangeSubscription.unsubscribe();
      finish();
      session?.cancel();
    };
  });
