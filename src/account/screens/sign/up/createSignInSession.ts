import { readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { type AccountEntry, codeDestinationOf } from '@/account/screens/sign/accountEntry';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { SignInSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';

interface SignInOutcome {
  onSuccess: () => void;
  /** There is no account with this password, so the sign-up hasn't created one. */
  onNoAccount: () => void;
  onError: (failure: unknown) => void;
  onCancel: () => void;
}

/** Creates a session that signs in with the password of a sign-up. The caller starts it. */
export const createSignInSession = (entry: AccountEntry, password: string, outcome: SignInOutcome) => {
  const { onSuccess, onNoAccount, onError, onCancel } = outcome;
  const session = new SignInSession(
    withCodePage(
      {
        ...sessionDependencies(),
        requestPassword: (answer, rejection) => {
          if (rejection === undefined) return answer(password);
          session.cancel();
          return onNoAccount();
        },
        onSuccess,
        onError: (failure) =>
          readFailure(failure).code === unknownAccount ? onNoAccount() : onError(failure),
        onCancel,
      },
      { action: VerifyCodeAction.login, ...codeDestinationOf(entry) },
    ),
  );
  return session;
};
