/*
 * Assembles a sign-up session from the shared dependencies, the caller's callbacks and the code
 * page, and watches the code step on the way. The session asks for a code through
 * `requestVerifyData`, which notes the progress in `attempt` and then passes the request on. The
 * reports in `signUpReports` later read that same object, so it must not be copied.
 */
import { codeDestinationOf } from '@/account/screens/sign/accountEntry';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { SignUpSession } from '@/account/verification/accountSessions';
import type { SessionParams } from '@/account/verification/SessionParams';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { phoneCodeMethodOf, type ReportedSignUp } from './signUpReports';
import { SignUpStatistics } from './SignUpStatistics';

type Callbacks = Pick<SessionParams, 'requestPassword' | 'onSuccess' | 'onError' | 'onCancel'>;

/** Creates the session of a sign-up, and records its progress in `attempt` for analytics. The caller starts it. */
export const createSignUpSession = (attempt: ReportedSignUp, callbacks: Callbacks) => {
  const dependencies = withCodePage(
    { ...sessionDependencies(), ...callbacks },
    {
      action: VerifyCodeAction.register,
      pageFrom: VerifyPageFrom.signUp,
      ...codeDestinationOf(attempt.entry),
    },
  );
  // The override has to follow the spread, or the original function would replace it and nothing
  // would be recorded.
  return new SignUpSession({
    ...dependencies,
    requestVerifyData: (request) => {
      // From here on, `reportFailedSignUp` no longer counts a failure as a rejection at the form.
      attempt.hasLeftForm = true;
      // Not again after a wrong code.
      if (!request.verify_failed) SignUpStatistics.verifyPage();
      // Opens the code page.
      dependencies.requestVerifyData?.({
        ...request,
        verify: (answer) => {
          // Stored before the answer is passed on, so the method is known when the outcome is
          // reported. An answer without a phone code keeps the earlier value: after "sms", one
          // with `voice_code` gives "voice", and an empty one leaves "sms".
          attempt.phoneCodeMethod = phoneCodeMethodOf(answer) ?? attempt.phoneCodeMethod;
          request.verify(answer);
        },
      });
    },
  });
};
