// Simulates the error responses of the servers.

import { fail, ok } from '../core/envelope';

/** Thrown by request handlers. The response then contains this error. */
export class RejectedRequestError extends Error {
  constructor(
    readonly code: number | string,
    message: string,
    readonly data: Record<string, unknown> = {},
    /** Ends the sign-in or verification that the request belongs to: `conversations.ts` then deletes its session. */
    readonly isFinal = false,
  ) {
    super(message);
  }
}

/** The app starts the sign-in or verification again if the message begins with this text. */
export const sessionExpiredError = () => new RejectedRequestError(-100000, 'session not existed', {}, true);

/** Wraps a result or rejection in the response envelope. */
export const respondInEnvelope = (handler: () => unknown) => {
  try {
    return ok(handler());
  } catch (error) {
    if (error instanceof RejectedRequestError) return fail(error.code, error.message, error.data);
    throw error;
  }
};
