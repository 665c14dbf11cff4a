import { useRef, useState } from 'react';
import { readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { ResetOtpSession } from '@/account/verification/accountSessions';
import type { StepRequest } from '@/account/verification/StepRequest';
import { useSession } from '@/account/verification/useSession';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useFailureText } from './useFailureText';
import { useOpenStep } from './useOpenStep';

/** Steps that ask security questions instead of codes. */
const isQuestionStep = ({ verifyTypes }: StepRequest) => verifyTypes.includes('questions');

interface ErrorFields {
  /** `text` is undefined if the error was already shown in a sheet. */
  onUnknownAccount: (text?: string) => void;
  /** Called for a wrong password, and for all other errors. */
  onRejected: (text: string) => void;
}

/** Resets a lost authenticator. Verification codes are entered on their own page; `questions` is the step that the caller shows. */
export const useAuthenticatorReset = ({ onUnknownAccount, onRejected }: ErrorFields) => {
  const replaceSession = useSession();
  const failureText = useFailureText(VerifyCodeAction.reset_otp);
  const userId = useAccountInfoUserId();
  const [isBusy, setBusy] = useState(false);
  const { step: questions, openStep, closeStep } = useOpenStep(failureText);
  const [isReset, setReset] = useState(false);
  /** Continues the current session with another password after a wrong one. */
  const retryWithPassword = useRef<(password: string) => void>(undefined);

  const showFailure = (failure: unknown) => {
    // `failureText` explains locked accounts in a sheet, and returns undefined. All other errors are shown in a field.
    const text = failureText(failure);
    if (readFailure(failure).code === unknownAccount) onUnknownAccount(text);
    else if (text !== undefined) onRejected(text);
  };

  const endWithoutReset = (failure?: unknown) => {
    retryWithPassword.current = undefined;
    setBusy(false);
    closeStep();
    if (failure !== undefined) showFailure(failure);
  };

  const start = (account: string, password: string) => {
    const isEmailAccount = account.includes('@');
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        // Called first without a `rejection`, then again after each wrong password.
        requestPassword: (sendPassword, rejection) => {
          if (!rejection) {
            sendPassword(password);
            return;
          }
          retryWithPassword.current = sendPassword;
          setBusy(false);
          showFailure(rejection);
        },
        onSuccess: () => {
          if (userId) AccountManager.shared.refreshOtpState();
          setReset(true);
        },
        onError: endWithoutReset,
        onCancel: () => endWithoutReset(),
      },
      {
        action: VerifyCodeAction.reset_otp,
        email: isEmailAccount ? account : undefined,
        phone: isEmailAccount ? undefined : account,
      },
    );
    const session = new ResetOtpSession({
      ...dependencies,
      requestVerifyData: (request) => {
        if (isQuestionStep(request)) openStep(request);
        else dependencies.requestVerifyData?.(request);
      },
    });
    replaceSession(session);
    session.start(account);
  };

  return {
    isBusy,
    isReset,
    questions,
    reset: (account: string, password: string) => {
      setBusy(true);
      const sendPassword = retryWithPassword.current;
      retryWithPassword.current = undefined;
      if (sendPassword) sendPassword(password);
      else start(account, password);
    },
    /** Call this when the user changes the account, so that the next `reset` starts a new session. */
    discardSession: () => {
      retryWithPassword.current = undefined;
    },
  };
};
