import { useRef, useState } from 'react';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { usePasskeySupported } from '@/account/deviceKeys/usePasskeySupported';
import { usePublicKey } from '@/account/deviceKeys/usePublicKey';
import { AccountCode } from '@/account/errors/inputChecks';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { tellIfOver } from '@/account/screens/verify/session/tellIfOver';
import { SignInSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useEffectOnce } from '@/component/hooks/timing';
import { type AccountEntry, areaCodeOf, codePlaceOf } from './accountEntry';
import { enterAccount } from './enterAccount';
import { sessionLoans } from './sessionLoans';
import { tellSignInFailure } from './signInFailure';
import { SignInSignUpItemType } from './startEntry';
import { useSignTools } from './useSignTools';

interface Attempt {
  entry: AccountEntry;
  password: string;
  /** Stay signed in on this phone. */
  isKept: boolean;
}

/** The account service has not taken the password, and waits for another one. */
interface Waiting {
  account: string;
  answer: (password: string) => void;
}

/** Signs a user in, one attempt at a time, and brings them back to where they were. */
export const useSignIn = (
  /** Tells a refusal beside the field that it is about, and whether there is one. */
  tellAtField: (code: number, text: string) => boolean,
) => {
  const tools = useSignTools();
  const passkeySupport = usePasskeySupported();
  const [isBusy, setBusy] = useState(false);
  // An attempt can find that the phone has thrown its key away.
  const publicKey = usePublicKey(true, isBusy);
  /** What went wrong on the way, and is about no field. */
  const [problem, setProblem] = useState<string>();
  const running = useRef<SignInSession>(undefined);
  const waiting = useRef<Waiting>(undefined);

  const end = () => {
    running.current = undefined;
    waiting.current = undefined;
    setBusy(false);
  };
  const tell = (failure: unknown) =>
    tellSignInFailure(failure, {
      ...tools,
      tellOnForm: (code, text) => {
        if (!tellAtField(code, text)) setProblem(text);
        return true;
      },
    });
  const fail = (failure: unknown) => {
    end();
    tell(failure);
  };

  const succeed = (entry: AccountEntry) => {
    const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
    enterAccount(isPhone ? SignInSignUpItemType.phone : SignInSignUpItemType.email, tools, {
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
    }).then(end, fail);
  };

  const start = ({ entry, password, isKept }: Attempt, isAnew = false) => {
    const { account } = entry;
    running.current = new SignInSession(
      withCodePage(
        {
          ...sessionLoans(),
          passkeySupport,
          biometricKeyMd5: getKeysMd5(publicKey) || undefined,
          requestPassword: (answer, refusal) => {
            if (refusal === undefined) {
              answer(password);
              return;
            }
            // After a lost answer the service may wait for a code by now: then the next try is a new conversation.
            if (!isLostRequest(refusal)) waiting.current = { account, answer };
            setBusy(false);
            tell(refusal);
          },
          onSuccess: () => succeed(entry),
          onError: (failure) => {
            if (!isAnew && tellIfOver(failure)) start({ entry, password, isKept }, true);
            else fail(failure);
          },
          onCancel: end,
        },
        { action: VerifyCodeAction.login, ...codePlaceOf(entry) },
      ),
    );
    running.current.start(account, isKept);
  };

  useEffectOnce(() => () => running.current?.cancel());

  return {
    isBusy,
    problem,
    signIn: (attempt: Attempt) => {
      if (isBusy) return;
      setProblem(undefined);
      const { account, answer } = waiting.current ?? {};
      if (answer && account === attempt.entry.account) {
        waiting.current = undefined;
        setBusy(true);
        answer(attempt.password);
        return;
      }
      running.current?.cancel();
      setBusy(true);
      start(attempt);
    },
  };
};
