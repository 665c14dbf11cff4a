import type { Ephemeral } from 'secure-remote-password/client';
import { isRecord } from '@/network/values';
import { replacePasswordByProof } from './passwordProof';
import { postStep, type StepResponse } from './postStep';
import { isLostRequest, isRateLimited, isRetryableFailure } from './retryableFailures';
import { readStep, type SessionAnswer, type SessionHandler, type SessionStep } from './SessionStep';

// A session with the account service, such as signing in, has several steps. In each, the service requires credentials, and the app
// sends them as an answer. After a failure, the user can usually answer again.

/**
 * What has become of an answer:
 * - `accepted`: the response contains the next step or the final result.
 * - `rejected`: for example, the code was wrong.
 * - `notReceived`: a rate limit has stopped the request before it reached the service.
 * - `maybeAccepted`: there was no response. If the service has accepted the answer, it now expects the next step. It then rejects a
 *   repeated answer, even if that is correct.
 */
type Outcome = 'accepted' | 'rejected' | 'notReceived' | 'maybeAccepted';

interface AnswerResult {
  outcome: Outcome;
  /** Without a response, this contains the code and message of the request's error. */
  response: StepResponse;
}

/** Path endings whose operations accept another answer after a wrong one. */
const retryablePaths = [
  'register_v2',
  'login_v3',
  'bind_v2',
  'bind_v3',
  'request_reset_otp_v2',
  'forget_password_v2',
  'account_bind',
  'reset_security_account',
  'bind_biometric_keys',
  'third_account/auth',
  'third_account/bind',
  '/bind_passkey',
  '/unbind_passkey',
  'third_account/verify_v2',
];

const sessionExpiredMessage = 'session not existed';

const canAnswerAgain = ({ code, message }: StepResponse) =>
  !message.startsWith(sessionExpiredMessage) && isRetryableFailure(code);

/** Steps with typed input are repeated after a lost or rate-limited request. Captchas aren't typed. */
const hasTypedInput = ({ require = [] }: SessionStep) =>
  require.some((credential) => !credential.endsWith('captcha'));

const readResponse = (response: StepResponse): AnswerResult => ({
  outcome: response.code === 0 ? 'accepted' : 'rejected',
  response,
});

/** Called if an answer got no response. Rethrows the error if the user can't repeat the step. */
const readRequestError = (error: unknown, lastStep: SessionStep | undefined): AnswerResult => {
  const isLost = isLostRequest(error);
  if (!(isLost || isRateLimited(error)) || !lastStep || !hasTypedInput(lastStep)) throw error;
  const { code, message } = error;
  return { outcome: isLost ? 'maybeAccepted' : 'notReceived', response: { code, message } };
};

/** Called if the service has rejected an answer. Throws if the user can't answer the step again. */
const requireRepeatable = (rejection: StepResponse, mayHaveAdvanced: boolean) => {
  // `isUnknown`: `postStep` has sent the answer twice because of a timeout, and only the second request was rejected.
  const mayExpectNextStep = mayHaveAdvanced || rejection.isUnknown;
  // Further attempts would then count against the user's limit, so the app asks the user to start again, which this message causes.
  if (mayExpectNextStep) throw { ...rejection, message: sessionExpiredMessage };
  if (!canAnswerAgain(rejection)) throw rejection;
};

/** Passes a step to the handler, with the language of the session's first request. */
const requestAnswer = (handler: SessionHandler | undefined, step: SessionStep, lang: unknown) =>
  new Promise<SessionAnswer>((resolve, reject) => {
    if (!handler) throw new Error('The account service asks for a step that this request does not expect');
    const data = lang && isRecord(step.data) ? { ...step.data, lang } : step.data;
    handler({ ...step, data }, resolve, reject);
  });

/**
 * Runs a session with the account service, from the first request to its result. `sessionHandler` answers each step; rejected
 * and lost answers are requested again. Passwords are replaced by proofs and never leave the device.
 */
export const apiRequest = async (
  host: string,
  path: string,
  params: SessionAnswer = {},
  /** `clientEphemeral`: temporary keys of the SRP protocol, which proves the password without sending it. */
  context: { clientEphemeral?: Ephemeral } = {},
  sessionHandler?: SessionHandler,
  accessToken?: string,
): Promise<unknown> => {
  const canRetry = retryablePaths.some((pathEnding) => path.endsWith(pathEnding));
  /** Data of all steps so far, such as the salt that password proofs need. */
  const sessionData: Record<string, unknown> = {};
  let sessionId: string | undefined;
  /** The step to repeat after a wrong or lost answer. Undefined on paths that don't allow it. */
  let lastStep: SessionStep | undefined;
  /** An earlier answer to this step got no response, so the service may already expect the next step. */
  let mayHaveAdvanced = false;
  let body: SessionAnswer = { ...params, version: '2.0' };

  for (;;) {
    const fullBody = sessionId ? { ...body, session_id: sessionId } : body;
    const { outcome, response } = await postStep(`${host}/${path}`, fullBody, accessToken).then(
      readResponse,
      (error: unknown) => readRequestError(error, lastStep),
    );
    let step: SessionStep;
    if (outcome === 'accepted') {
      step = readStep(response.data);
      if (sessionId && step.session_id && step.session_id !== sessionId)
        throw new Error('seesion_id not matched');
      sessionId ??= step.session_id;
      if (step.done) return step.data;
      if (canRetry) lastStep = step;
      mayHaveAdvanced = false;
    } else {
      if (!lastStep) throw response;
      if (outcome === 'rejected') requireRepeatable(response, mayHaveAdvanced);
      if (outcome === 'maybeAccepted') mayHaveAdvanced = true;
      step = { ...lastStep, verify_failed: response };
    }

    if (isRecord(step.data)) Object.assign(sessionData, step.data);
    const answer = await requestAnswer(sessionHandler, step, params.lang);
    body = await replacePasswordByProof(answer, step.require ?? [], sessionData, context.clientEphemeral);
  }
};
