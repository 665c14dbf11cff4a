import { fail, ok } from '../core/envelope';

/** Thrown by whatever refuses a request, and sent as the answer. */
export class Refusal extends Error {
  constructor(
    readonly code: number | string,
    message: string,
    readonly data: Record<string, unknown> = {},
    /** The conversation is over. */
    readonly isFinal = false,
  ) {
    super(message);
  }
}

/** The start of this text tells the app that it must begin again. */
export const sessionGone = () => new Refusal(-100000, 'session not existed', {}, true);

/** The envelope of an answer, or of its refusal. */
export const orRefuse = (answer: () => unknown) => {
  try {
    return ok(answer());
  } catch (error) {
    if (error instanceof Refusal) return fail(error.code, error.message, error.data);
    throw error;
  }
};
