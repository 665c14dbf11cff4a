import type { AccountSession } from '@/account/verification/AccountSession';
import { loansBesideIndicator, showIndicator } from '@/account/verification/loansBesideIndicator';
import type { SessionParams } from '@/account/verification/SessionParams';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { withCodePage } from './codePage';

interface Outcome {
  onSuccess: () => void;
  onError: (error: unknown) => void;
  /** Before either of them, and when the user gives up. */
  onEnd: () => void;
}

/** Makes a session that codes alone prove, and shows that it is at work whenever the user has nothing to do. */
export const codeSession = <Session extends AccountSession>(
  Kind: new (params: SessionParams) => Session,
  flow: Parameters<typeof withCodePage>[1],
  { onSuccess, onError, onEnd }: Outcome,
): Session => {
  const end = () => {
    ProgressHud.dismiss();
    onEnd();
  };
  const fail = (error: unknown) => {
    end();
    onError(error);
  };
  const lent = withCodePage(
    {
      ...loansBesideIndicator(),
      // A server that insists on the password has refused the request.
      requestPassword: (answer, refusal) => {
        if (refusal === undefined) return answer('');
        session.cancel();
        return fail(refusal);
      },
      onCancel: end,
      onSuccess: () => {
        end();
        onSuccess();
      },
      onError: fail,
    },
    flow,
  );
  const session = new Kind({
    ...lent,
    requestVerifyData: (request) => {
      ProgressHud.dismiss();
      lent.requestVerifyData?.(request);
    },
  });
  showIndicator();
  return session;
};
