import { Observable } from 'rxjs';
import { readUsableKeys } from '@/account/deviceKeys/readUsableKeys';
import { isUnknown } from '@/change/change';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { dependenciesWithIndicator } from './dependenciesWithIndicator';
import { type DeviceInfo, readDeviceInfo } from './DeviceInfoContext';
import { otherMethodError } from './otherMethodError';
import { closeStepPage, openStepPage, type StepPageParams } from './pages/stepPages';
import type { SessionParams } from './SessionParams';
import type { TransactionSession } from './transactions/TransactionSession';
import { showVerificationProgress } from './verificationProgress';

export type SessionConstructor<Result, Session> = new (
  params: SessionParams<Result>,
) => Session & TransactionSession<Result>;

export interface StartOptions {
  /** Device data in security emails, by which users recognise the device. */
  deviceInfo: DeviceInfo;
  /**
   * "other" if the user has switched to codes: the server then asks for no passkey or device key. Only sessions that change such keys
   * need it as an argument of `start`, as all others send it by themselves.
   */
  ext?: 'other';
}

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
    const hideProgress = showVerificationProgress();
    let session: TransactionSession<Result> | undefined;
    let isPageClosed = false;
    const verifyAnotherWay = () => {
      // The action was already sent, and a second verification would repeat it.
      if (!session?.hasActed) subscriber.error(otherMethodError);
    };
    const openPage = (step: StepPageParams) => {
      hideProgress();
      openStepPage(step);
    };
    /** Hides what is still open: the progress indicator, and the session's page. */
    const hide = () => {
      hideProgress();
      if (session && !isPageClosed) closeStepPage(session);
    };
    // `succeed` and `fail` hide the page first, as the caller may then open another one.
    const succeed = (result: Result) => {
      hide();
      subscriber.next(result);
      subscriber.complete();
    };
    const fail = (error: unknown) => {
      hide();
      subscriber.error(session?.hasActed ? error : withKnownOutcome(error));
    };
    /** Called after the user has left the page, and after `session.cancel`. */
    const completeCancelled = () => {
      // Closing the page again could close the one below it, too.
      isPageClosed = true;
      subscriber.complete();
    };
    const cancelForOtherUser = () => {
      hide();
      if (!session) {
        subscriber.complete();
        return;
      }
      // Calls `completeCancelled`. If the action was already sent, the session continues instead, and reports its outcome.
      session.cancel();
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
        onSuccess: succeed,
        onError: fail,
        onCancel: completeCancelled,
      });
      session = newSession;
      const deviceInfo = readDeviceInfo(getTradeDependencyInstance().getLocale());
      start(newSession, { deviceInfo, ...(withoutPasskey && { ext: 'other' }) });
    };

    readUsableKeys()
      .then(startSession)
      .catch((error: unknown) => subscriber.error(withKnownOutcome(error)));
    const userChangeSubscription = userChange$.subscribe(cancelForOtherUser);
    // Runs after each end. Only `verifyAnotherWay` and callers that unsubscribe leave a page and a session open.
    return () => {
      userChangeSubscription.unsubscribe();
      hide();
      session?.cancel();
    };
  });
