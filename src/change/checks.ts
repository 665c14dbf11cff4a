import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { NothingSentError } from './NothingSentError';
import { isUnknown } from './recovery/search';
import { PricesUnavailableError } from './requireLivePrice';

// A change creates, edits or moves something on the server, such as an order (see `change`). Before its request is sent, checks
// compare the user's choice with current prices, balances and records.

/** Something that the user must confirm. Warnings with the same `about` are shown only once per change. */
export interface CheckWarning {
  about: string;
  /** Severity, if it can grow. A confirmed warning is shown again only if it has grown by more than `slack`. */
  size?: number;
  slack?: number;
  /** The warning is shown before the user confirms, but doesn't stop a change that was already confirmed. */
  isSlight?: boolean;
  ask: () => Observable<boolean>;
}
type Verdict = CheckWarning | boolean | void;
/**
 * Checks current prices and records. To stop the change, it throws an error or returns `false`. If it returns a warning, the user
 * decides. Any other result means that the change can go on.
 */
export type Check = () => Verdict | Promise<Verdict> | Observable<Verdict>;

/** The conditions that the user confirmed no longer hold. */
export class OutdatedError extends NothingSentError {
  constructor(message = $st('change_outdated'), options?: ErrorOptions) {
    super(message, options);
  }
}

/** Milliseconds for which a result is current. */
const maxAge = 1000;
/** Milliseconds. Longer durations are ignored: requests time out sooner, so the phone has slept during the check. */
const maxDuration = minute;

/** A check of the current change, with the times of its runs. These show whether its result is still current: see `isExpired`. */
interface TimedCheck {
  check: Check;
  /** Start of the last run: its data can be that old. -Infinity if the check must run before the next request. */
  startedAt: number;
  /** Duration of the last run, in milliseconds. */
  lastDuration?: number;
  /** How long the check takes on this connection: the shorter of the last two durations, and 0 after a single run. */
  usualDuration?: number;
}

const runCheck = async (timed: TimedCheck): Promise<Verdict> => {
  const startedAt = Date.now();
  const verdict = timed.check();
  const result = isObservable(verdict) ? await firstValueFrom(verdict) : await verdict;
  const duration = Date.now() - startedAt;
  timed.startedAt = startedAt;
  if (duration < maxDuration) {
    // One slow response doesn't mean that the connection is slow. Two in a row do.
    timed.usualDuration = Math.min(timed.lastDuration ?? 0, duration);
    timed.lastDuration = duration;
  }
  return result;
};

/**
 * Whether a check has to run again, as its result is older than a second. On a slow connection, every result would be older when it
 * arrives, so it counts for twice the usual duration.
 */
const isExpired = ({ startedAt, usualDuration = 0 }: TimedCheck) =>
  Date.now() - startedAt > Math.max(maxAge, 2 * usualDuration);

/** The connection is too slow for current results after this many rounds. */
const maxRounds = 6;

/** The error to show if a repeated check fails, as the user has already confirmed. */
const toOutdatedError = (error: unknown): unknown => {
  const hasOwnMessage = error instanceof OutdatedError || error instanceof PricesUnavailableError;
  return isUnknown(error) || hasOwnMessage ? error : new OutdatedError(undefined, { cause: error });
};

/**
 * Runs the checks of a change, and repeats them right before each request, as the user may have taken minutes to confirm. A check
 * that then fails, or returns a new warning, stops the change.
 */
export const createChecks = () => {
  let checks: TimedCheck[] = [];
  /** Severity of the confirmed warnings, by `about`. */
  const confirmedSizes = new Map<string, number>();
  const isConfirmed = ({ about, size = 0, slack = 0 }: CheckWarning) => {
    const confirmedSize = confirmedSizes.get(about);
    return confirmedSize !== undefined && size <= confirmedSize + slack;
  };
  const isStopping = (verdict: Verdict) => {
    if (typeof verdict === 'object') return !verdict.isSlight && !isConfirmed(verdict);
    return verdict === false;
  };
  return {
    /** Marks all results as expired, because the user took time to answer a question. */
    expireAll: () => {
      for (const one of checks) one.startedAt = -Infinity;
    },
    /** Adds the check whether another device has changed what the form displays. It first runs right before the request. */
    addPrecondition: (check: Check) => void checks.push({ check, startedAt: -Infinity }),
    /** Runs a new check. Returns the warning to confirm, `true` if there is none, or `false` if the change must stop. */
    run: async (check: Check): Promise<CheckWarning | boolean> => {
      const timed: TimedCheck = { check, startedAt: -Infinity };
      const result = await runCheck(timed).catch(async (error: unknown): Promise<never> => {
        // If the form is outdated, too, the user has to read that instead. So the precondition runs now, like all expired checks, and
        // throws its own error.
        if (error instanceof OutdatedError) await Promise.all(checks.filter(isExpired).map(runCheck));
        throw error;
      });
      checks.push(timed);
      const verdict = result ?? true;
      return typeof verdict === 'object' && isConfirmed(verdict) ? true : verdict;
    },
    removeAll: () => {
      checks = [];
    },
    /** Called after the user has confirmed a warning. */
    confirm: ({ about, size = 0 }: CheckWarning) => void confirmedSizes.set(about, size),
    /** Repeats expired checks until all results are current. Fast checks can expire while a slow one runs, and then run again. */
    checkAgain: async () => {
      for (let round = 1; ; round += 1) {
        const expired = checks.filter(isExpired);
        if (!expired.length) return;
        if (round > maxRounds) throw new PricesUnavailableError();
        const verdicts = await Promise.all(expired.map(runCheck)).catch((error: unknown) => {
          throw toOutdatedError(error);
        });
        if (verdicts.some(isStopping)) throw new OutdatedError();
      }
    },
  };
};
