import { useRef, useState } from 'react';
import { wrongPassword } from '@/account/errors/accountFailure';
import { showThirdAccountError } from '@/account/screens/external/thirdAccountError';
import { ThirdAccountSession } from '@/account/screens/external/ThirdAccountSession';
import { finalizeSignIn } from '@/account/screens/sign/finalizeSignIn';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { showSignInError } from '@/account/screens/sign/signInFailure';
import { useSignInContext } from '@/account/screens/sign/useSignInContext';
import { currentRouteName } from '@/account/state/signPages';
import { goBack, navigateTo } from '@/base/route/navigation';
import { useEffectOnce } from '@/component/hooks/timing';
import type { LinkingAttempt } from './linkingAttempt';

/** Page for verification codes, if the server requires any. */
const codePage = 'AssociatedVerifyPage';

const closeCodePage = () => {
  if (currentRouteName() === codePage) goBack();
};

/** Links an external account to an existing one after checking its password, and signs the user in. */
export const useLinking = (attempt: LinkingAttempt, rejectPassword: (reason: string) => void) => {
  const context = { ...useSignInContext(), signSuccessCallback: attempt.signSuccessCallback };
  const [isBusy, setBusy] = useState(false);
  const session = useRef<ThirdAccountSession>(undefined);
  /** Sends another password to the waiting session. Set only after the last one was rejected. */
  const retryWithPassword = useRef<(password: string) => void>(undefined);
  useEffectOnce(() => () => session.current?.cancel());

  const finish = () => {
    retryWithPassword.current = undefined;
    setBusy(false);
  };
  /** Returns whether the form shows the error. Other errors open a dialog. */
  const showOnForm = (code: number, text: string) => {
    if (code === wrongPassword) rejectPassword(text);
    return code === wrongPassword;
  };
  const handleError = (failure: unknown) => {
    finish();
    showThirdAccountError(failure, { ...context, isSignUp: false, showErrorOnForm: showOnForm });
  };
  const start = (password: string) => {
    session.current = new ThirdAccountSession(
      {
        ...sessionDependencies(),
        // Called first without a rejection, and again after each wrong password.
        requestPassword: (sendPassword, rejection) => {
          if (rejection === undefined) {
            sendPassword(password);
            return;
          }
          setBusy(false);
          retryWithPassword.current = sendPassword;
          showSignInError(rejection, { ...context, showErrorOnForm: showOnForm });
        },
        requestVerifyData: (requestParams) => navigateTo(codePage, { requestParams }),
        onSuccess: () => {
          closeCodePage();
          finalizeSignIn(attempt.type, context).catch(handleError);
        },
        onError: (failure) => {
          closeCodePage();
          handleError(failure);
        },
        onCancel: finish,
      },
      'thirdBind',
    );
    session.current.start(attempt);
  };

  return {
    isBusy,
    link: (password: string) => {
      if (isBusy) return;
      setBusy(true);
      const sendPassword = retryWithPassword.current;
      retryWithPassword.current = undefined;
      if (sendPassword) sendPassword(password);
      else start(password);
    },
  };
};
