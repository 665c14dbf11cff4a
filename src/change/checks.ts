import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { isUnknown } from './recovery/search';
import { PricesUnavailableError } from './requireLivePrice';

/** What only the user can decide. The same `about` names the same worry: who has waved it through isn't asked again. */
export interface CheckWarning {
  about: string;
  /** How large the worry is, where it can grow: who has waved it through is asked again only where it has, by more than `slack`. */
  size?: number;
  slack?: number;
  /** Worth a question, but too little to stop what has its user's yes. */
  isSlight?: boolean;
  ask: () => Observable<boolean>;
}
type Verdict = CheckWarning | boolean | void;
/** Looks at the prices and records of this very moment. It throws what is wrong, says no, or has a doubt. */
export type Check = () => Verdict | Promise<Verdict> | Observable<Verdict>;

/** What was confirmed is no longer so. */
export class OutdatedError extends Error {
  constructor(options?: ErrorOptions) {
    super($st('change_outdated'), options);
  }
}

/** Milliseconds in which prices hardly move. */
const moment = 1000;
/** Milliseconds within which every answer comes, or is given up. What takes longer was begun before the phone fell asleep. */
const longest = minute;

interface Passed {
  check: Check;
  /** When it was last begun: what it has seen can be as old as that. */
  begun: number;
  /** How many milliseconds its last run has taken. */
  last?: number;
  /**
   * The quicker of its last two, once there are two. A phone that slept or a late answer makes one run long, and what that has
   * seen is past; only a slow line makes both.
   */
  usual?: number;
}

const run = async (passed: Passed): Promise<Verdict> => {
  const begun = Date.now();
  const verdict = passed.check();
  const given = isObservable(verdict) ? await firstValueFrom(verdict) : await verdict;
  const taken = Date.now() - begun;
  passed.begun = begun;
  if (taken < longest) {
    passed.usual = Math.min(passed.last ?? 0, taken);
    passed.last = taken;
  }
  return given;
};

/** Whether a check must run again. On a slow line that is after twice its usual time: sooner, no newer answer could be there. */
const isOld = ({ begun, usual = 0 }: Passed) => Date.now() - begun > Math.max(moment, 2 * usual);

/** After so many rounds, no line gives verdicts of one moment. */
const maxRounds = 6;

/**
 * A yes is a yes to what was shown. Its user may have taken minutes, so whatever was looked at before is looked at once more
 * before anything is sent: what is wrong by then, or would now be asked, stops the change.
 */
export const createChecks = () => {
  let passed: Passed[] = [];
  const acknowledged = new Map<string, number>();
  const isSettled = ({ about, size = 0, slack = 0 }: CheckWarning) =>
    size <= (acknowledged.get(about) ?? -Infinity) + slack;
  const stopsNow = (verdict: Verdict) =>
    verdict === false || (typeof verdict === 'object' && !verdict.isSlight && !isSettled(verdict));
  return {
    /** The user has been asked something, and has taken their time. */
    noteAnswer: () => {
      for (const one of passed) one.begun = -Infinity;
    },
    /** Gives the doubt that is left to be asked, or false where the change must stop. */
    look: async (check: Check): Promise<CheckWarning | boolean> => {
      const looked: Passed = { check, begun: 0 };
      const verdict = (await run(looked)) ?? true;
      passed.push(looked);
      return typeof verdict === 'object' && isSettled(verdict) ? true : verdict;
    },
    /** What has been sent changes what was looked at. */
    forget: () => {
      passed = [];
    },
    acknowledge: ({ about, size = 0 }: CheckWarning) => void acknowledged.set(about, size),
    /**
     * Ends when all verdicts are of this very moment, and at once where they are. The quick ones are old by the time that the
     * slowest is there, and the price can have moved meanwhile: they are given once more.
     */
    checkAgain: async () => {
      let rounds = 0;
      for (let old = passed.filter(isOld); old.length; old = passed.filter(isOld)) {
        rounds += 1;
        if (rounds > maxRounds) throw new PricesUnavailableError();
        const verdicts = await Promise.all(old.map(run)).catch((error: unknown) => {
          // Who can't look because the line is down, or since no prices come, is told that.
          throw isUnknown(error) || error instanceof PricesUnavailableError
            ? error
            : new OutdatedError({ cause: error });
        });
        if (verdicts.some(stopsNow)) throw new OutdatedError();
      }
    },
  };
};
