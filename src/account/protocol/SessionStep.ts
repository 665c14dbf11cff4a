import { defineRecord, flag, rawValue, text, textList } from '@/network/answer/fields';

/** An error of the account service. */
export interface FailureResponse {
  code: number;
  message: string;
  data?: unknown;
}

/** One step of a session with the account service. */
export interface SessionStep {
  session_id?: string;
  done?: boolean;
  /** The result if `done`, else the data of this step. */
  data?: unknown;
  /** The credentials that the service requires next. */
  require?: string[];
  /** Why the last answer was rejected. Added by the app when it repeats the step. */
  verify_failed?: FailureResponse;
}

export type SessionAnswer = Record<string, unknown>;

/** Answers a step by asking the user. Must call either `done` or `fail`, once. */
export interface SessionHandler {
  (step: SessionStep, done: (answer: SessionAnswer) => void, fail: (reason: unknown) => void): void;
  /** The user has cancelled: the result must be discarded. */
  isSessionCancelled?: () => boolean;
}

export const readStep: (response: unknown) => SessionStep = defineRecord({
  session_id: text(),
  done: flag(),
  data: rawValue,
  require: textList(),
});
