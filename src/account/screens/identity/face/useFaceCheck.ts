import { useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { isLostRequest, isRateLimited } from '@/account/protocol/retryableFailures';
import { launchSNSMobileSDK } from '@/account/screens/identity/check/launchSNSMobileSDK';
import type { StepTransaction } from '@/account/verification/StepRequest';
import { useLocale } from '@/base/texts/translate';
import { showErrorToast } from '@/component/toast/toast';
import { Log } from '@/network/log/Log';
import { requestFaceParams, VerifyFaceResult, verifyFaceResult } from './faceRequests';

const initialResult = (submitError: unknown): VerifyFaceResult => {
  if (submitError === undefined) return VerifyFaceResult.NOT_STARTED;
  // The step is only submitted after a passed check, and these errors don't reject it. So the user can request the result again,
  // without a new check.
  if (isLostRequest(submitError) || isRateLimited(submitError)) return VerifyFaceResult.PENDING;
  return VerifyFaceResult.RESUBMISSION;
};

/**
 * Runs the face check of a transaction. Calls `onPassed` once the server has confirmed the result. The caller then submits this
 * step of the transaction. If that fails, the step starts again, with the error as `submitError`. `requestResult` updates a pending
 * result.
 */
export const useFaceCheck = (
  { txn_id, usage }: StepTransaction,
  submitError: unknown,
  onPassed: () => void,
) => {
  const locale = useLocale();
  const [result, setResult] = useState(() => initialResult(submitError));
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
          // The SDK also reports rejected checks as cancelled, so the server's result is needed.
          onCanceled: requestResult,
        }),
      handleError,
    );
  };
  return { result, isBusy, start, requestResult };
};
