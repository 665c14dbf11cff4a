import { displayedStepOf } from '@/account/screens/verify/step/displayedStep';
import type { AccountSession } from '@/account/verification/AccountSession';
import {
  dependenciesWithIndicator,
  showPassiveIndicator,
} from '@/account/verification/dependenciesWithIndicator';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { StepAnswer, StepRequest } from '@/account/verification/StepRequest';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { withCodePage } from './codePage';

interface Outcome {
  onSuccess: () => void;
  onError: (error: unknown) => void;
  /** Called when the session ends: before `onSuccess` or `onError`, or when the user cancels. */
  onEnd: () => void;
  /**
   * Called before the user's codes are sent, to check whether the action is still possible: an account with money in it can't be
   * closed, for example. If it resolves to a function, the session is cancelled instead, and the function shows the reason.
   */
  findObstacle?: () => Promise<(() => void) | undefined>;
}

/**
 * Creates a session that is verified by codes only, and shows a progress indicator while the user has nothing to enter. The
 * caller starts the session.
 */
export const codeSession = <Session extends AccountSession>(
  SessionClass: new (params: SessionParams) => Session,
  /** Contents of the code page, such as the addresses to which codes are sent. */
  flow: Parameters<typeof withCodePage>[1],
  { onSuccess, onError, onEnd, findObstacle }: Outcome,
): Session => {
  let hasEnded = false;
  const finish = () => {
    if (hasEnded) return;
    hasEnded = true;
    ProgressHud.dismiss();
    onEnd();
  };
  const handleError = (error: unknown) => {
    finish();
    onError(error);
  };
  const dependencies = withCodePage(
    {
      ...dependenciesWithIndicator(),
      // The user enters no password here. If the server asks for one, an empty one makes it ask for codes instead. If it rejects
      // that (`rejection`), the session fails.
      requestPassword: (sendPassword, rejection) => {
        if (rejection === undefined) return sendPassword('');
        // Closes the session's pages.
        session.cancel();
        return handleError(rejection);
      },
      onCancel: finish,
      onSuccess: () => {
        finish();
        onSuccess();
      },
      onError: handleError,
    },
    flow,
  );
  const checkObstaclesFirst = (request: StepRequest): StepRequest => {
    const verify = async (answer: StepAnswer) => {
      const showObstacle = await findObstacle?.();
      if (hasEnded) return;
      // The user has left the code page during the check. Nothing was sent yet, so the session can still be cancelled.
      if (isCodePageClosed()) {
        request.cancel();
        return;
      }
      if (showObstacle) {
        request.cancel();
        showObstacle();
        return;
      }
      request.verify(answer);
    };
    const checkedRequest = { ...request, verify };
    // The code page displays the checked request instead of the session's.
    const isCodePageClosed = () => displayedStepOf(checkedRequest).isClosed;
    return checkedRequest;
  };
  const session = new SessionClass({
    ...dependencies,
    requestVerifyData: (request) => {
      ProgressHud.dismiss();
      dependencies.requestVerifyData?.(findObstacle ? checkObstaclesFirst(request) : request);
    },
  });
  showPassiveIndicator();
  return session;
};
