import { EMPTY, expand, forkJoin, map, of, reduce, switchMap } from 'rxjs';
import { pageAfter } from '@/earn/requests/earnPages';
import { getUserStakingHistory } from '@/earn/requests/records';
import type { EarnProduct, EarnRecord, StakingModuleTag, StakingOpType } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';

const pageSize = 50;

/** Money that went into a product at one time and leaves it by itself: the terms of each are its own. */
export interface Stake {
  /** Nothing where the records don't name it: then it is all such money, of which no part can be asked for by itself. */
  txid?: string;
  amount: string;
  /** When the term began that runs, or has run last. */
  since: number;
  /** When it is over. The money is free from then on, unless it is repeated. */
  end: number;
  /** Nothing where nobody tells. */
  repeat?: boolean;
  /** Only a term that is repeated goes so far, and whether it is isn't known. */
  mayBeOver?: boolean;
}

const sumOf = (amounts: readonly { amount: string }[]) =>
  SafeDecimal.sum(0, ...amounts.map(({ amount }) => amount));

/** Its term is that of what came last: nothing is told to be free before it is. */
const joined = (stakes: readonly Stake[]): Stake[] => {
  const [last] = stakes.toSorted((a, b) => b.end - a.end);
  return last ? [{ ...last, amount: sumOf(stakes).toFixed() }] : [];
};

/** A stake without a state counts as running, with all that went in: else its money could not be redeemed. */
export const toStakes = (records: readonly EarnRecord[], { lock_days }: Pick<EarnProduct, 'lock_days'>) => {
  const running = records.flatMap((record): Stake[] => {
    const { txid, status = 'running', left_amount: left, repeat } = record;
    const amount = left ?? record.amount;
    // Where there is money, a new word ends nothing.
    const isRunning = status === 'running' || Number(left) > 0;
    const end = record.estimated_end_time ?? record.time + lock_days * day;
    return isRunning ? [{ txid: txid || undefined, amount, end, since: end - lock_days * day, repeat }] : [];
  });
  return [...running.filter(({ txid }) => txid), ...joined(running.filter(({ txid }) => !txid))];
};

/** The term that runs at a time: a stake that is repeated is locked again as soon as one is over, and others may be. */
export const termAt = (stake: Stake, time: number): Stake => {
  const { since, end, repeat } = stake;
  const length = end - since;
  if (repeat === false || time < end || !length) return stake;
  const begun = time - ((time - since) % length);
  return { ...stake, since: begun, end: begun + length, mayBeOver: repeat === undefined };
};

const tellsWhatIsLeft = ({ left_amount, status }: EarnRecord) => (left_amount ?? status) !== undefined;

/** What is left of stakes that don't tell it themselves, by what has been taken out of them. */
export const withoutRedeemed = (stakes: readonly EarnRecord[], redeemed: readonly EarnRecord[]) => {
  // Out of which stake these came is told by nobody. The oldest are free first.
  let unnamed = sumOf(redeemed.filter(({ txid }) => !txid));
  const takenFrom = ({ txid, amount }: EarnRecord) => {
    if (txid) return sumOf(redeemed.filter((one) => one.txid === txid));
    const taken = SafeDecimal.min(unnamed, amount);
    unnamed = unnamed.minus(taken);
    return taken;
  };
  const oldestFirst = stakes.toSorted((a, b) => a.time - b.time);
  return oldestFirst.map((stake): EarnRecord => {
    if (tellsWhatIsLeft(stake)) return stake;
    const left = new SafeDecimal(stake.amount).minus(takenFrom(stake));
    return left.lessThanOrEqualTo(0)
      ? { ...stake, status: 'over' }
      : { ...stake, left_amount: left.isNaN() ? undefined : left.toFixed() };
  });
};

/** What the user has in a product with a term, the first to be free at the top. */
export const runningStakes = (tag: StakingModuleTag, product: EarnProduct): Question<Stake[]> => {
  const allOf = (kind: StakingOpType) => {
    const page = (number: number) => getUserStakingHistory(product.product_id, kind, number, pageSize, tag);
    return page(1).pipe(
      // A stake that is repeated again and again can be old.
      expand((last) => {
        const next = pageAfter(last, pageSize);
        return next ? page(next) : EMPTY;
      }),
      reduce((all: EarnRecord[], { records }) => [...all, ...records], []),
    );
  };
  return {
    key: ['earnRecords', tag, product.product_id, 'running'],
    ask: () =>
      allOf('stake').pipe(
        switchMap((stakes) =>
          stakes.every(tellsWhatIsLeft)
            ? of(stakes)
            : forkJoin([allOf('un-stake'), allOf('under-redeem')]).pipe(
                map((redeemed) => withoutRedeemed(stakes, redeemed.flat())),
              ),
        ),
        map((records) => toStakes(records, product).toSorted((a, b) => a.end - b.end)),
      ),
  };
};
