// Simulates the lock after too many wrong passwords or codes.

import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { RejectedRequestError } from './RejectedRequestError';

const maxAttempts = 5;
const lockSeconds = 1800;

interface Attempts {
  wrongAnswers: number;
  lockedUntil: number;
}

const attemptsIn = oncePerWorld(() => new Map<string, Attempts>());

/** In the response data, `un_used` is the number of attempts left, and `incr_ex` the seconds of a current or future lock. */
const accountLockedError = (lockedUntil: number, now: number) =>
  new RejectedRequestError(
    -109907,
    'account locked',
    { un_used: 0, incr_ex: Math.ceil((lockedUntil - now) / 1000) },
    // Ends the session of the sign-in or verification.
    true,
  );

/** Rejects a user or address locked after too many wrong answers. */
export const rejectIfLocked = (world: World, subject: string) => {
  const lockedUntil = attemptsIn(world).get(subject)?.lockedUntil ?? 0;
  if (lockedUntil > world.clock.now()) throw accountLockedError(lockedUntil, world.clock.now());
};

/** Counts a wrong answer and rejects it with the number of attempts left. `type`: type of the wrong code, such as "sms". */
export const rejectWrongAnswer = (world: World, subject: string, code: number, type?: string): never => {
  const now = world.clock.now();
  const wrongAnswers = (attemptsIn(world).get(subject)?.wrongAnswers ?? 0) + 1;
  const remaining = maxAttempts - wrongAnswers;
  const lockedUntil = remaining > 0 ? 0 : now + lockSeconds * 1000;
  attemptsIn(world).set(subject, { wrongAnswers: remaining > 0 ? wrongAnswers : 0, lockedUntil });
  if (lockedUntil) throw accountLockedError(lockedUntil, now);
  throw new RejectedRequestError(code, type ? `wrong answer: type=${type}` : 'wrong answer', {
    un_used: remaining,
    incr_ex: lockSeconds,
  });
};

export const clearAttempts = (world: World, subject: string) => {
  attemptsIn(world).delete(subject);
};
