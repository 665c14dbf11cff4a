import { type Observable, retry, throwError, timer } from 'rxjs';
import type { SearchResult } from '@/change/change';
import { DualCoinType } from '@/earn/dual/terms';
import { findInLists, type Lists } from '@/earn/money/findInLists';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualInvestmentStatus, type DualOrderRecord, isBeingPlaced } from './orderTerms';

/** Share of an amount that the server may leave uninvested. */
const maxRest = 0.01;

/**
 * Whether an order can belong to a request for `amount`. Records contain only the filled part, not the requested amount. So the
 * result is `undefined` (unknown) while the order is being placed.
 */
export const hasInvested = (order: DualOrderRecord, amount: string): boolean | undefined => {
  const { dual_type, base_filled, currency_filled, investment_state } = order;
  const filled = new SafeDecimal(orNaN(dual_type === DualCoinType.base ? base_filled : currency_filled));
  if (filled.greaterThan(amount)) return false;
  if (isBeingPlaced(order)) return undefined;
  const isRequestedAmountKnown = investment_state === DualInvestmentStatus.FILLED && !filled.isNaN();
  // For example, an order for 100 that was cancelled after 30 were filled: it can belong to any request for at least 30.
  if (!isRequestedAmountKnown) return true;
  return filled.greaterThanOrEqualTo(new SafeDecimal(amount).times(1 - maxRest));
};

/** The only record that can match is still being placed. */
class BeingPlacedError extends Error {}
/** Milliseconds until such a record is loaded again. */
const retryDelay = 3000;

interface InvestmentSearch<Row> extends Lists<Row> {
  /** Whether the record has the requested amount. `undefined` while it is being placed, as that isn't known yet. */
  hasAmount: (row: Row) => boolean | undefined;
}
/**
 * Finds the investment, or the bot with its first investment, that a request created before its response was lost. `pick` selects
 * it among the records with the requested amount.
 */
export const findInvestment = <Row>({
  pick,
  hasAmount,
  ...lists
}: InvestmentSearch<Row>): Observable<SearchResult<Row>> =>
  findInLists({
    ...lists,
    pick: (rows) => {
      const found = pick(rows.filter((row) => hasAmount(row) === true));
      if (found) return found;
      // A record that is still being placed may turn out to have the amount: the lists are loaded again.
      const rowsBeingPlaced = rows.filter((row) => hasAmount(row) === undefined);
      if (pick(rowsBeingPlaced)) throw new BeingPlacedError();
      return undefined;
    },
  }).pipe(
    // Repeats until the caller's time limit for searches.
    retry({
      delay: (error) => (error instanceof BeingPlacedError ? timer(retryDelay) : throwError(() => error)),
    }),
  );
