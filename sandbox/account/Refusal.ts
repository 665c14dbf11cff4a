import { fail, ok } from '../core/envelope';

/** Rejects a request with an error response. */
export class Refusal extends Error {
  constructor(
    readonly code: number | string,
    message: string,
    readonly data: Record<string, unknown> = {},
    /** Whether the conversation ends. */
    readonly isFinal = false,
  ) {
    super(message);
  }
}

/** The app restarts the conversation if the message begins with this text. */
export const sessionGone = () => new Refusal(-100000, 'session not existed', {}, true);

/** Wraps a result or refusal in the response envelope. */
export const orRefuse = (answer: () => unknown) => {
  try {
    return ok(answer());
  } catch (error) {
    if (error instanceof Refusal) return fail(error.code, error.message, error.data);
    throw error;
  }
};
