import { asTold, defineRecord, flag, text, textList } from '@/network/answer/fields';

/** A refusal of the account service, as it came. */
export interface FailureReply {
  code: number;
  message: string;
  data?: unknown;
}

/** One step of a conversation with the account service. */
export interface SessionStep {
  session_id?: string;
  done?: boolean;
  /** The result when the conversation is done; before that, what the app needs for the step. */
  data?: unknown;
  /** The proofs that the service wants next. */
  require?: string[];
  /** Why the answer before was refused; nothing on the first try. */
  verify_failed?: FailureReply;
}

export type SessionAnswer = Record<string, unknown>;

/** Gets what a step requires from the user. It calls one of the two functions, once. */
export interface SessionHandler {
  (step: SessionStep, done: (answer: SessionAnswer) => void, fail: (reason: unknown) => void): void;
  /** The user has given up: a result that arrives all the same is not theirs any more. */
  isGivenUp?: () => boolean;
}

export const readStep: (reply: unknown) => SessionStep = defineRecord({
  session_id: text(),
  done: flag(),
  data: asTold,
  require: textList(),
});
