import { EMPTY, expand, forkJoin, map, of, reduce, switchMap } from 'rxjs';
import type { EarnRecord, StakingOpType } from '@/earn/records/earnRecord';
import { pageAfter } from '@/earn/requests/recordPages';
import { getUserStakingHistory } from '@/earn/requests/records';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

// The user's investments in a product with a term, called stakes. `runningStakes` loads their records, `subtractRedemptions`
// calculates what is left of each if the server omits it, and `toStakes` returns those that are still running. A stake can be
// renewed at its end: `termAt` returns the term that is current at a given time.

const pageSize = 50;

/** An investment in a product with a term. Each has its own lock, and is redeemed separately. */
export interface Stake {
  /** Undefined if the records contain no ids. All such investments are then merged into one stake. */
  txid?: string;
  amount: string;
  /** Start of the current term, or of the last one. In milliseconds, like `end`. */
  start: number;
  /** End of the term. The money is unlocked then, unless the stake is renewed. */
  end: number;
  /** Whether the stake is renewed. Undefined if unknown. */
  repeat?: boolean;
  /**
   * A part or all of the money may already be unlocked. Set if a term has ended and the server omits whether the stake was renewed,
   * and for merged stakes, some of which may have ended before `end`.
   */
  mayHaveEnded?: boolean;
}

const sumOf = (amounts: readonly { amount: string }[]) =>
  SafeDecimal.sum(0, ...amounts.map(({ amount }) => amount));

/** Merges stakes without ids. `end` is that of the last one: the others may be unlocked before. */
const mergeStakes = (stakes: readonly Stake[]): Stake[] => {
  const [lastStake] = stakes.toSorted((a, b) => b.end - a.end);
  if (!lastStake) return [];
  const amount = sumOf(stakes).toFixed();
  return [{ ...lastStake, amount, ...(stakes.length > 1 && { mayHaveEnded: true }) }];
};

/** The remaining amount decides, as the status can be unknown or missing. */
const isRunning = ({ left_amount, status }: EarnRecord) =>
  left_amount === undefined ? status !== 'over' : Number(left_amount) > 0;

/** Stakes without a known state count as running with their whole amount: otherwise the money couldn't be redeemed. */
export const toStakes = (records: readonly EarnRecord[], { lock_days }: Pick<EarnProduct, 'lock_days'>) => {
  const termLength = lock_days * day;
  const running = records.filter(isRunning).map((record): Stake => {
    const end = record.estimated_end_time ?? record.time + termLength;
    return {
      txid: record.txid || undefined,
      amount: record.left_amount ?? record.amount,
      start: end - termLength,
      end,
      repeat: record.repeat,
    };
  });
  return [...running.filter(({ txid }) => txid), ...mergeStakes(running.filter(({ txid }) => !txid))];
};

/** The stake with the term that is current at `time`. Stakes that are renewed, or may be, start a new term at each end. */
export const termAt = (stake: Stake, time: number): Stake => {
  const { start, end, repeat } = stake;
  const termLength = end - start;
  if (repeat === false || time < end || !termLength) return stake;
  const termStart = time - ((time - start) % termLength);
  return {
    ...stake,
    start: termStart,
    end: termStart + termLength,
    // The first term is over. Without `repeat`, it is unknown whether another one followed.
    mayHaveEnded: stake.mayHaveEnded || repeat === undefined,
  };
};

/** Whether the remaining amount is known. Other statuses than "over" aren't enough: a part can have been redeemed. */
const isRemainingAmountKnown = ({ left_amount, status }: EarnRecord) =>
  left_amount !== undefined || status === 'over';

const withRedeemedAmount = (stake: EarnRecord, redeemedAmount: SafeDecimal): EarnRecord => {
  const remaining = new SafeDecimal(stake.amount).minus(redeemedAmount);
  if (remaining.lessThanOrEqualTo(0)) return { ...stake, status: 'over' };
  // If the amount is unknown, `toStakes` uses the whole one.
  return { ...stake, left_amount: remaining.isNaN() ? undefined : remaining.toFixed() };
};

/** Calculates the remaining amounts of stakes from their redemptions, if the server omits them. */
export const subtractRedemptions = (stakes: readonly EarnRecord[], redemptions: readonly EarnRecord[]) => {
  // Redemptions without an id belong to stakes without one. They are subtracted from the oldest stakes, which are unlocked first.
  let unassignedSum = sumOf(redemptions.filter(({ txid }) => !txid));
  const oldestFirst = stakes.toSorted((a, b) => a.time - b.time);
  return oldestFirst.map((stake): EarnRecord => {
    if (isRemainingAmountKnown(stake)) return stake;
    if (stake.txid)
      return withRedeemedAmount(stake, sumOf(redemptions.filter(({ txid }) => txid === stake.txid)));
    const redeemedAmount = SafeDecimal.min(unassignedSum, stake.amount);
    unassignedSum = unassignedSum.minus(redeemedAmount);
    return withRedeemedAmount(stake, redeemedAmount);
  });
};

/** The user's stakes in a product, soonest end first. */
export const runningStakes = (tag: StakingModuleTag, product: EarnProduct): ServerQuery<Stake[]> => {
  const queryAllRecords = (kind: StakingOpType) => {
    const queryPage = (number: number) =>
      getUserStakingHistory(product.product_id, kind, number, pageSize, tag);
    return queryPage(1).pipe(
      // Loads all pages, as stakes that are renewed again and again can be old.
      expand((previousPage) => {
        const nextPage = pageAfter(previousPage, pageSize);
        return nextPage ? queryPage(nextPage) : EMPTY;
      }),
      reduce((all: EarnRecord[], { records }) => [...all, ...records], []),
    );
  };
  return {
    key: ['earnRecords', tag, product.product_id, 'running'],
    queryFn: () =>
      queryAllRecords('stake').pipe(
        switchMap((stakes) =>
          stakes.every(isRemainingAmountKnown)
            ? of(stakes)
            : // Completed and pending redemptions.
              forkJoin([queryAllRecords('un-stake'), queryAllRecords('under-redeem')]).pipe(
                map((redeemed) => subtractRedemptions(stakes, redeemed.flat())),
              ),
        ),
        map((records) => toStakes(records, product).toSorted((a, b) => a.end - b.end)),
      ),
  };
};
