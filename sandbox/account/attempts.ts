import type { World } from '../core/service';
import { oncePerWorld } from '../user/oncePerWorld';
import { Refusal } from './Refusal';

const allowed = 5;
const lockSeconds = 1800;

interface Attempts {
  wrong: number;
  lockedUntil: number;
}

const attemptsIn = oncePerWorld(() => new Map<string, Attempts>());

const locked = (lockedUntil: number, now: number) =>
  new Refusal(
    -109907,
    'account locked',
    { un_used: 0, incr_ex: Math.ceil((lockedUntil - now) / 1000) },
    true,
  );

/** Refuses whoever has answered wrongly too often, until the lock is over. */
export const refuseLocked = (world: World, who: string) => {
  const lockedUntil = attemptsIn(world).get(who)?.lockedUntil ?? 0;
  if (lockedUntil > world.clock.now()) throw locked(lockedUntil, world.clock.now());
};

/** Counts a wrong answer, and refuses it with what is left. */
export const refuseAnswer = (world: World, who: string, code: number): never => {
  const now = world.clock.now();
  const wrong = (attemptsIn(world).get(who)?.wrong ?? 0) + 1;
  const left = allowed - wrong;
  const lockedUntil = left > 0 ? 0 : now + lockSeconds * 1000;
  attemptsIn(world).set(who, { wrong: left > 0 ? wrong : 0, lockedUntil });
  if (lockedUntil) throw locked(lockedUntil, now);
  throw new Refusal(code, 'wrong answer', { un_used: left, incr_ex: lockSeconds });
};

export const forgetAttempts = (world: World, who: string) => {
  attemptsIn(world).delete(who);
};
