import type { Ephemeral } from 'secure-remote-password/client';
import { isRecord } from '@/network/values';
import { provePassword } from './passwordProof';
import { postStep, type StepReply } from './postStep';
import { isLostRequest, isRetryableFailure, isTurnedAway } from './retryableFailures';
import { readStep, type SessionAnswer, type SessionHandler, type SessionStep } from './SessionStep';

/** The ends of the paths where a wrong answer can be given again within the same conversation. */
const patientPaths = [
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

const sessionGone = 'session not existed';

const canAnswerAgain = ({ code, message }: StepReply) =>
  !message.startsWith(sessionGone) && isRetryableFailure(code);

/** Where the user has typed something, a request that was lost or turned away must not cost it. Nobody types a captcha. */
const isTyped = ({ require = [] }: SessionStep) => require.some((kind) => !kind.endsWith('captcha'));

/** A request that nobody has answered counts as a refusal of its step, where there is one to answer again. */
const refuseUnheard = (error: unknown, lastStep: SessionStep | undefined): StepReply => {
  const isLost = isLostRequest(error);
  if (!(isLost || isTurnedAway(error)) || !lastStep || !isTyped(lastStep)) throw error;
  const { code, message } = error;
  return { code, message, isLost, isUnheard: true };
};

const ask = (handler: SessionHandler | undefined, step: SessionStep, lang: unknown) =>
  new Promise<SessionAnswer>((resolve, reject) => {
    if (!handler) throw new Error('The account service asks for a step that this request does not expect');
    const data = lang && isRecord(step.data) ? { ...step.data, lang } : step.data;
    handler({ ...step, data }, resolve, reject);
  });

/**
 * One conversation with the account service, from its first request to its result. The handler is given each step in
 * between, and a refused or lost one again. Passwords are proved, and never leave the phone.
 */
export const apiRequest = async (
  host: string,
  path: string,
  params: SessionAnswer = {},
  context: { clientEphemeral?: Ephemeral } = {},
  sessionHandler?: SessionHandler,
  accessToken?: string,
): Promise<unknown> => {
  const isPatient = patientPaths.some((end) => path.endsWith(end));
  const values: Record<string, unknown> = {};
  let sessionId: string | undefined;
  let lastStep: SessionStep | undefined;
  /** The service may have gone on to the next step without a word. */
  let isUnsure = false;
  let body: SessionAnswer = { ...params, version: '2.0' };

  for (;;) {
    const sent = sessionId ? { ...body, session_id: sessionId } : body;
    const reply = await postStep(`${host}/${path}`, sent, accessToken).catch((error: unknown) =>
      refuseUnheard(error, lastStep),
    );
    let step: SessionStep;
    if (reply.code === 0) {
      step = readStep(reply.data);
      if (sessionId && step.session_id && step.session_id !== sessionId)
        throw new Error('seesion_id not matched');
      sessionId ??= step.session_id;
      if (step.done) return step.data;
      if (isPatient) lastStep = step;
      isUnsure = false;
    } else if (lastStep && !reply.isUnheard && (isUnsure || reply.isUnknown)) {
      // What is refused now may be right, and each try costs the user one: only a new conversation is sure.
      throw { ...reply, message: sessionGone };
    } else if (lastStep && (reply.isUnheard || canAnswerAgain(reply))) {
      isUnsure ||= reply.isLost === true;
      step = { ...lastStep, verify_failed: reply };
    } else throw reply;

    if (isRecord(step.data)) Object.assign(values, step.data);
    const answer = await ask(sessionHandler, step, params.lang);
    body = await provePassword(answer, step.require ?? [], values, context.clientEphemeral);
  }
};
