import { StackActions } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { type AccountEntry, codePlaceOf } from '@/account/screens/sign/accountEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { sessionLoans } from '@/account/screens/sign/sessionLoans';
import { AccountLockedSheet } from '@/account/screens/verify/AccountLockedSheet';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { tellIfOver } from '@/account/screens/verify/session/tellIfOver';
import { ResetPasswordSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { askNewPassword, closeNewPassword, type NewPassword } from './newPasswordStep';

/** Gives an account a new password, one attempt at a time, and leads back to sign-in. */
export const useResetPassword = (params: SignParams, refuseAccount: (reason: string) => void) => {
  const st = useStr();
  const dates = useDateFormatter();
  const [isBusy, setBusy] = useState(false);
  /** What went wrong on the way, and is not about the address. */
  const [problem, setProblem] = useState<string>();
  const running = useRef<ResetPasswordSession>(undefined);
  /** Kept for the next attempt, where this one fails on the way. */
  const chosen = useRef<NewPassword>(undefined);

  const end = () => {
    closeNewPassword();
    setBusy(false);
  };

  const tell = (failure: unknown) => {
    const text = parseChanceError(st, failure);
    if (text === LOCK_ACCOUNT_STR) AccountLockedSheet(st, failure, VerifyCodeAction.forgetPassword, dates);
    else if (readFailure(failure).code === unknownAccount) refuseAccount(text);
    else setProblem(text);
  };

  const start = (entry: AccountEntry, isAnew = false) => {
    let canBeginAnew = !isAnew;
    const { account, accountCode, country } = entry;
    const session = new ResetPasswordSession(
      withCodePage(
        {
          ...sessionLoans(),
          requestPassword: (answer, refusal) => {
            canBeginAnew = true;
            askNewPassword({
              account,
              refusal: refusal === undefined ? undefined : parseChanceError(st, refusal),
              chosen: chosen.current,
              answer: (given) => {
                chosen.current = given;
                answer(given.password);
              },
              cancel: () => session.cancel(),
            });
          },
          onSuccess: () => {
            end();
            toast(st('password_reset_done'), 4000);
            const signIn = { ...params, account, accountCode, countryInfo: country };
            navigationContainerRef.dispatch(StackActions.popTo('SignInV1', signIn));
          },
          onError: (failure) => {
            if (canBeginAnew && tellIfOver(failure)) {
              closeNewPassword();
              start(entry, true);
              return;
            }
            end();
            tell(failure);
          },
          onCancel: end,
        },
        { action: VerifyCodeAction.forgetPassword, ...codePlaceOf(entry) },
      ),
    );
    running.current = session;
    session.start(account);
  };
  const reset = (entry: AccountEntry) => {
    if (isBusy) return;
    setBusy(true);
    setProblem(undefined);
    start(entry);
  };

  useEffectOnce(() => () => running.current?.cancel());
  return { isBusy, problem, reset };
};
