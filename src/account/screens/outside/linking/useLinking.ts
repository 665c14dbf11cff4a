/*
 * Runs a session of the kind 'thirdBind' and gives the form a busy flag and a function to send the
 * password with. The session asks for the password through a callback: the first time it gets the
 * one that started it, and after a refusal the asking function is kept until the user tries again.
 * A retry therefore continues the same session. Codes are entered on a separate page, which is
 * closed before the result is handled.
 */
import { useRef, useState } from 'react';
import { wrongPassword } from '@/account/errors/accountFailure';
import { ThirdAccountSession } from '@/account/screens/outside/ThirdAccountSession';
import { tellThirdFailure } from '@/account/screens/outside/thirdFailure';
import { enterAccount } from '@/account/screens/sign/enterAccount';
import { sessionLoans } from '@/account/screens/sign/sessionLoans';
import { tellSignInFailure } from '@/account/screens/sign/signInFailure';
import { useSignTools } from '@/account/screens/sign/useSignTools';
import { topRouteName } from '@/account/state/signPages';
import { goBack, navigateTo } from '@/base/route/navigation';
import { useEffectOnce } from '@/component/hooks/timing';
import type { LinkingAttempt } from './linkingAttempt';

const codePage = 'AssociatedVerifyPage';

/**
 * The session may end without having asked for codes, and going back then would close the form
 * itself.
 */
const closeCodePage = () => {
  if (topRouteName() === codePage) goBack();
};

/** Joins an outside account to an existing one, whose password the user knows, and signs them in. */
export const useLinking = (attempt: LinkingAttempt, refusePassword: (reason: string) => void) => {
  // The attempt's callback comes last, so it replaces the one from the tools even when it is
  // undefined.
  const tools = { ...useSignTools(), signSuccessCallback: attempt.signSuccessCallback };
  const [isBusy, setBusy] = useState(false);
  const running = useRef<ThirdAccountSession>(undefined);
  /** The password was refused, and the session waits for another one. */
  const answer = useRef<(password: string) => void>(undefined);
  useEffectOnce(() => () => running.current?.cancel());

  const end = () => {
    answer.current = undefined;
    setBusy(false);
  };
  // The result says whether the form has shown the failure itself, which it does for a wrong
  // password only.
  const tellOnForm = (code: number, text: string) => {
    if (code === wrongPassword) refusePassword(text);
    return code === wrongPassword;
  };
  const fail = (failure: unknown) => {
    end();
    tellThirdFailure(failure, false, tools, tellOnForm);
  };
  const start = (password: string) => {
    running.current = new ThirdAccountSession(
      {
        ...sessionLoans(),
        requestPassword: (give, refusal) => {
          if (refusal === undefined) {
            give(password);
            return;
          }
          setBusy(false);
          answer.current = give;
          tellSignInFailure(refusal, { ...tools, tellOnForm });
        },
        requestVerifyData: (requestParams) => navigateTo(codePage, { requestParams }),
        onSuccess: () => {
          closeCodePage();
          // The form stays busy while the account is entered; a failure there ends that through
          // the same path as a failed session.
          enterAccount(attempt.type, tools).catch(fail);
        },
        onError: (failure) => {
          closeCodePage();
          fail(failure);
        },
        onCancel: end,
      },
      'thirdBind',
    );
    running.current.start(attempt);
  };

  return {
    isBusy,
    link: (password: string) => {
      if (isBusy) return;
      setBusy(true);
      // Taken out before it is called: if the session refuses again at once, it stores a new
      // function, which clearing afterwards would erase.
      const give = answer.current;
      answer.current = undefined;
      if (give) give(password);
      else start(password);
    },
  };
};
