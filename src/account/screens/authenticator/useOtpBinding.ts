import { useState } from 'react';
import { AccountType } from '@/account/client/AccountType';
import { outcomeUnknown } from '@/account/errors/lostResponse';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { AccountIdentity } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import { BindOtpSession } from '@/account/verification/accountSessions';
import type { StepRequest } from '@/account/verification/StepRequest';
import { useSession } from '@/account/verification/useSession';
import { VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useStr } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import type { AuthenticatorKey } from './authenticatorApp';
import { useFailureText } from './useFailureText';
import { useOpenStep } from './useOpenStep';

/** The new authenticator's secret key, which the server sends with the last step. `undefined` for earlier steps. */
const readAuthenticatorKey = ({ paramData }: StepRequest, account: string): AuthenticatorKey | undefined => {
  const { secret, username } = paramData;
  if (typeof secret !== 'string' || !secret) return undefined;
  return { secret, username: typeof username === 'string' && username ? username : account };
};

/**
 * Binds an authenticator to the account. After `start`, the user enters verification codes on a separate page. Then `keyStep` is
 * set: the caller shows the authenticator's new key, and passes its first code to `submitCode`.
 */
export const useOtpBinding = (accounts: AccountIdentity[]) => {
  const st = useStr();
  const replaceSession = useSession();
  const failureText = useFailureText(VerifyCodeAction.bind_otp);
  const textOf = (failure: unknown, { isKeyShown }: { isKeyShown: boolean }) => {
    if (failure !== outcomeUnknown) return failureText(failure);
    // Only the authenticator's first code can bind it, and the user can't enter that before the key is shown.
    return isKeyShown ? st('authenticator_maybe_on') : st('account_error_-99900');
  };
  const { step, openStep, closeStep } = useOpenStep((failure) => textOf(failure, { isKeyShown: true }));
  const [error, setError] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  const [isBound, setBound] = useState(false);
  /** The authenticator's first code is being verified. */
  const [isCodePending, setCodePending] = useState(false);
  const email = findAddress(accounts, AccountType.email);
  const phone = findAddress(accounts, AccountType.phoneNumber);
  const account = email || phone;

  const start = () => {
    setBusy(true);
    setError(undefined);
    const returnToStart = (errorText?: string) => {
      setBusy(false);
      closeStep();
      setError(errorText);
    };
    let isKeyShown = false;
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        onSuccess: () => {
          AccountManager.shared.refreshOtpState();
          ProgressHud.showSuccessWithStatus(st('authenticator_is_on'));
          setBound(true);
        },
        onError: (failure) => returnToStart(textOf(failure, { isKeyShown })),
        onCancel: () => returnToStart(),
      },
      { action: VerifyCodeAction.bind_otp, email, phone },
    );
    const session = new BindOtpSession({
      ...dependencies,
      // Called for each step, and again after a rejected code. Only the step with the key belongs to the caller's page.
      requestVerifyData: (request) => {
        if (!readAuthenticatorKey(request, account)) {
          dependencies.requestVerifyData?.(request);
          return;
        }
        isKeyShown = true;
        setCodePending(false);
        openStep(request);
      },
    });
    replaceSession(session);
    session.start(account);
  };

  const authenticatorKey = step && readAuthenticatorKey(step.request, account);
  const keyStep = authenticatorKey && {
    authenticatorKey,
    /** Number of rejected codes. `rejection` is the reason of the last one. */
    rejectionCount: step.rejectionCount,
    rejection: step.rejection,
    isCodePending,
    submitCode: (code: string) => {
      setCodePending(true);
      step.request.verify({ [VerifyDataKey.verify_otp]: code });
    },
  };
  return { start, isBusy, error, keyStep, isBound };
};
