import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { NothingSentError } from './NothingSentError';
import { isUnknown } from './recovery/search';
import { PricesUnavailableError } from './requireLivePrice';

/** Something that the user must confirm. Warnings with the same `about` are shown only once per change. */
export interface CheckWarning {
  about: string;
  /** Severity, if it can grow. A confirmed warning is shown again only if it has grown by more than `slack`. */
  size?: number;
  slack?: number;
  /** Shown before the user confirms, but doesn't stop a change that was already confirmed. */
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

interface PassedCheck {
  check: Check;
  /** Start of the last run: its data can be that old. */
  startedAt: number;
  /** Duration of the last run, in milliseconds. */
  lastDuration?: number;
  /** The shorter of the last two durations; 0 after one run. One slow run may be a late response; two mean a slow connection. */
  usualDuration?: number;
}

const run = async (passed: PassedCheck): Promise<Verdict> => {
  const startedAt = Date.now();
  const verdict = passed.check();
  const result = isObservable(verdict) ? await firstValueFrom(verdict) : await verdict;
  const duration = Date.now() - startedAt;
  passed.startedAt = startedAt;
  if (duration < maxDuration) {
    passed.usualDuration = Math.min(passed.lastDuration ?? 0, duration);
    passed.lastDuration = duration;
  }
  return result;
};

/**
 * Whether a check has to run again. On a slow connection, results last for twice the usual duration: newer ones could not arrive
 * sooner.
 */
const isOutdated = ({ startedAt, usualDuration = 0 }: PassedCheck) =>
  Date.now() - startedAt > Math.max(maxAge, 2 * usualDuration);

/** The connection is too slow for current results after this many rounds. */
const maxRounds = 6;

/**
 * Runs the checks of a change, and repeats them right before each request, as the user may have taken minutes to confirm. A check
 * that then fails, or returns a new warning, stops the change.
 */
export const createChecks = () => {
  let passed: PassedCheck[] = [];
  const acknowledged = new Map<string, number>();
  const isConfirmed = ({ about, size = 0, slack = 0 }: CheckWarning) =>
    size <= (acknowledged.get(about) ?? -Infinity) + slack;
  const isStopping = (verdict: Verdict) =>
    verdict === false || (typeof verdict === 'object' && !verdict.isSlight && !isConfirmed(verdict));
  /** Runs the precondition, which says what has changed, and lets the form start again. */
  const explain = async (error: unknown): Promise<never> => {
    if (error instanceof OutdatedError) await Promise.all(passed.filter(isOutdated).map(run));
    throw error;
  };
  return {
    /** Marks all results as outdated, because the user took time to answer a question. */
    noteAnswer: () => {
      for (const one of passed) one.startedAt = -Infinity;
    },
    /** Returns the warning to confirm, `true` if there is none, or `false` if the change must stop. */
    look: async (check: Check): Promise<CheckWarning | boolean> => {
      const looked: PassedCheck = { check, startedAt: 0 };
      const verdict = (await run(looked).catch(explain)) ?? true;
      passed.push(looked);
      return typeof verdict === 'object' && isConfirmed(verdict) ? true : verdict;
    },
    /** Adds a check that runs for the first time before the next request. */
    addForRequest: (check: Check) => void passed.push({ check, startedAt: -Infinity }),
    /** Drops all checks after a request, which has changed what they looked at. */
    forget: () => {
      passed = [];
    },
    acknowledge: ({ about, size = 0 }: CheckWarning) => void acknowledged.set(about, size),
    /**
     * Repeats outdated checks until all results are current. Fast checks can expire while a slow one runs, and then run again.
     */
    checkAgain: async () => {
      let rounds = 0;
      for (let stale = passed.filter(isOutdated); stale.length; stale = passed.filter(isOutdated)) {
        rounds += 1;
        if (rounds > maxRounds) throw new PricesUnavailableError();
        const verdicts = await Promise.all(stale.map(run)).catch((error: unknown) => {
          // These have messages of their own.
          const isExplained = error instanceof OutdatedError || error instanceof PricesUnavailableError;
          throw isUnknown(error) || isExplained ? error : new OutdatedError(undefined, { cause: error });
        });
        if (verdicts.some(isStopping)) throw new OutdatedError();
      }
    },
  };
};
