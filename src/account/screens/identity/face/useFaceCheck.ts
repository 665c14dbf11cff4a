import { useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { isLostRequest, isRateLimited } from '@/account/protocol/retryableFailures';
import { launchSNSMobileSDK } from '@/account/screens/identity/check/launchSNSMobileSDK';
import type { StepTransaction } from '@/account/verification/StepRequest';
import { useLocale } from '@/base/texts/translate';
import { showErrorToast } from '@/component/toast/toast';
import { Log } from '@/network/log/Log';
import { requestFaceParams, VerifyFaceResult, verifyFaceResult } from './faceRequests';

const initialResult = (rejection: unknown): VerifyFaceResult => {
  if (rejection === undefined) return VerifyFaceResult.NOT_STARTED;
  // The check was passed, but the service hasn't confirmed it. The user can request the result again, without another check.
  if (isLostRequest(rejection) || isRateLimited(rejection)) return VerifyFaceResult.PENDING;
  return VerifyFaceResult.RESUBMISSION;
};

/**
 * Runs the face check of a transaction. Calls `onPassed` once the server has confirmed the result. `rejection`: error of the
 * last answer, if any. `requestResult` updates a pending result.
 */
export const useFaceCheck = (
  { txn_id, usage }: StepTransaction,
  rejection: unknown,
  onPassed: () => void,
) => {
  const locale = useLocale();
  const [result, setResult] = useState(() => initialResult(rejection));
  const [isBusy, setBusy] = useState(false);
  const transaction = { txn_id, usage };

  const handleError = (error: unknown) => {
    setBusy(false);
    Log.w('face check', usage, error);
    showErrorToast(error);
  };

  /** Requests the result from the server, as the client's result isn't trusted. */
  const requestResult = () => {
    setBusy(true);
    verifyFaceResult(transaction).subscribe({
      next: (latestResult) => {
        setResult(latestResult);
        // Stays busy after a success, as the page is about to close.
        if (latestResult === VerifyFaceResult.PASSED) onPassed();
        else setBusy(false);
      },
      error: handleError,
    });
  };

  const requestToken = async () => (await firstValueFrom(requestFaceParams(transaction))).access_token;
  const start = () => {
    setBusy(true);
    requestToken().then(
      (accessToken) =>
        launchSNSMobileSDK({
          accessToken,
          refreshAccessToken: requestToken,
          localeStr: locale,
          onSuccess: requestResult,
          onFailed: handleError,
          // The service also reports rejected checks as cancelled, so the server's result is needed.
          onCanceled: requestResult,
        }),
      handleError,
    );
  };
  return { result, isBusy, start, requestResult };
};
