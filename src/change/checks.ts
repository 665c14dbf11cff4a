import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { PricesStopped } from './priceNow';
import { isUnknown } from './search';

/** What only the user can decide. The same `about` names the same worry: who has waved it through isn't asked again. */
export interface Doubt {
  about: string;
  /** How large the worry is, where it can grow: who has waved it through is asked again only where it has, by more than `slack`. */
  size?: number;
  slack?: number;
  /** Worth a question, but too little to stop what has its user's yes. */
  isSlight?: boolean;
  ask: () => Observable<boolean>;
}
type Verdict = Doubt | boolean | void;
/** Looks at the prices and records of this very moment. It throws what is wrong, says no, or has a doubt. */
export type Check = () => Verdict | Promise<Verdict> | Observable<Verdict>;

/** What was confirmed is no longer so. */
export class Outdated extends Error {
  constructor(options?: ErrorOptions) {
    super($st('change_outdated'), options);
  }
}

/** Milliseconds for which a look holds: an earlier try can have been searched for since, or the phone have slept. */
const freshFor = 5000;

const run = async (check: Check): Promise<Verdict> => {
  const verdict = check();
  return isObservable(verdict) ? firstValueFrom(verdict) : verdict;
};

/**
 * A yes is a yes to what was shown. Its user may have taken minutes, so whatever was looked at before is looked at once more
 * before anything is sent: what is wrong by then, or would now be asked, stops the change.
 */
export const createChecks = () => {
  let passed: Check[] = [];
  const wavedThrough = new Map<string, number>();
  const isSettled = ({ about, size = 0, slack = 0 }: Doubt) =>
    size <= (wavedThrough.get(about) ?? -Infinity) + slack;
  let isOld = false;
  let lookedAt = 0;
  return {
    /** The user has been asked something. */
    noteAnswer: () => {
      isOld = passed.length > 0;
    },
    /** Gives the doubt that is left to be asked, or false where the change must stop. */
    look: async (check: Check): Promise<Doubt | boolean> => {
      if (!passed.length) lookedAt = Date.now();
      const verdict = (await run(check)) ?? true;
      passed.push(check);
      return typeof verdict === 'object' && isSettled(verdict) ? true : verdict;
    },
    /** What has been sent changes what was looked at. */
    forget: () => {
      passed = [];
    },
    waveThrough: ({ about, size = 0 }: Doubt) => void wavedThrough.set(about, size),
    /** The user has been asked something since, or too much time has passed. */
    areOld: () => isOld || (passed.length > 0 && Date.now() - lookedAt > freshFor),
    lookAgain: async () => {
      isOld = false;
      lookedAt = Date.now();
      const verdicts = await Promise.all(passed.map(run)).catch((error: unknown) => {
        // Who can't look because the line is down, or since no prices come, is told that.
        throw isUnknown(error) || error instanceof PricesStopped ? error : new Outdated({ cause: error });
      });
      for (const verdict of verdicts)
        if (verdict === false || (typeof verdict === 'object' && !verdict.isSlight && !isSettled(verdict)))
          throw new Outdated();
    },
  };
};
