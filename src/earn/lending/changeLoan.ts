import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { CancelledSince, change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { loanOrdersKey } from './loanOrders';
import {
  SLendInvestStatus,
  type SLendOrder,
  type SLendTransaction,
  StructuredLendApi,
} from './StructuredLendApi';

export type LoanOperation = 'close' | 'repay' | 'collect';

const operations: Partial<Record<SLendOrder['settle_state'], LoanOperation>> = {
  UNSETTLED: 'close',
  DEFAULT: 'repay',
  PAID: 'collect',
  CLOSEOUT_PAID: 'collect',
};

const isOwed = ({ repay_amount }: SLendOrder) => Number(repay_amount) > 0;

/** Nothing is left to pay while a payment is on its way, nor of a collected loan, which may not tell that. */
export const isSettled = ({ collect_time, repay_amount }: SLendOrder): boolean =>
  Boolean(collect_time) || Number(repay_amount) === 0;

/** Whether the user has had the money. Where its state is new to the app, a debt says so. */
export const isPaidOut = (order: SLendOrder): boolean =>
  order.investment_state === SLendInvestStatus.FILLED ||
  (order.investment_state === 'unknown' && isOwed(order));

/** The sale of the coin that stood for a loan, as far as it is told; nothing where there was none. */
export const saleOf = ({ settle_state, transactions }: SLendOrder): Partial<SLendTransaction> | undefined =>
  settle_state.startsWith('CLOSEOUT')
    ? (transactions.find(({ type }) => type === 'closeout') ?? {})
    : undefined;

/**
 * What its user can do with a loan in its present state. A debt can be paid back whatever that is called: otherwise the coin
 * is sold.
 */
export const operationOf = (order: SLendOrder): LoanOperation | undefined => {
  const { settle_state, collect_time, end_time } = order;
  if (!isPaidOut(order) || collect_time) return undefined;
  if (settle_state !== 'unknown') return operations[settle_state];
  if (!isOwed(order)) return undefined;
  return end_time <= now() ? 'repay' : 'close';
};

/** Whether an operation has gone through. A loan can also be sold or fall due meanwhile, which is something else. */
const isDone = ({ collect_time, settle_state }: SLendOrder, operation: LoanOperation): boolean =>
  operation === 'collect' ? Boolean(collect_time) : settle_state === 'SETTLING' || settle_state === 'PAID';

/**
 * It costs no more than its user has read, and gives back no less. Interest of another day is a small part of it. A sum that was
 * read must still be told.
 */
const isAsShown = (seen: SLendOrder, latest: SLendOrder, operation: LoanOperation): boolean => {
  if (operationOf(latest) !== operation || latest.return_coin !== seen.return_coin) return false;
  const [debt, back] = [Number(seen.repay_amount), Number(seen.return_amount)];
  const costsNoMore = operation === 'collect' || Number(latest.repay_amount) <= debt * 1.01;
  return (Number.isNaN(debt) || costsNoMore) && (Number.isNaN(back) || Number(latest.return_amount) >= back);
};

/** The coin was sold before its loan could be paid back. */
const isSoldInstead = (made: unknown, operation: LoanOperation): boolean =>
  operation !== 'collect' && isRecord(made) && String(made.settle_state).startsWith('CLOSEOUT');

/** What is busy while a loan is being changed. */
export const loanLockKey = (orderId: string) => `structuredLoan/${orderId}`;

const accepted = {
  close: 'structured_lend_repaid',
  repay: 'structured_lend_repaid',
  collect: 'structured_lend_collected',
} as const;

/**
 * Ends a loan, or collects what came of it. The request names no amounts, and what the user sees may be hours old: what is
 * confirmed is the order as it is now.
 */
export const changeLoan = (
  orderId: string,
  operation: LoanOperation,
  confirm: (order: SLendOrder) => Observable<boolean>,
): Promise<ChangeOutcome<unknown>> =>
  change<{ orderId: string; operation: LoanOperation }, unknown>({
    lockKey: loanLockKey(orderId),
    what: `earn.endLoan/${operation}`,
    choice: { orderId, operation },
    basis: basisNotDeclared,
    steps: async (choice, { ask, check, send }) => {
      const read = () => StructuredLendApi.getOrderStatusById(choice.orderId);
      const seen: { order?: SLendOrder } = {};
      await check(async () => {
        const latest = await firstValueFrom(read());
        if (!isAsShown(seen.order ?? latest, latest, choice.operation)) {
          void queries.refresh(loanOrdersKey);
          throw { message: $st('structured_lend_changed') };
        }
        seen.order ??= latest;
      });
      if (seen.order) await ask(confirm(seen.order));
      const made = await send<unknown>(
        (id) => StructuredLendApi[choice.operation](choice.orderId, id),
        () =>
          read().pipe(
            map((found) => {
              if (isDone(found, choice.operation)) return found;
              return isSoldInstead(found, choice.operation) ? new CancelledSince(found) : undefined;
            }),
          ),
      );
      if (isSoldInstead(made, choice.operation)) throw { message: $st('structured_lend_changed') };
    },
    tell: (end) => {
      RefreshBalancesFull();
      void queries.refresh(loanOrdersKey);
      reportOutcome($st(accepted[operation]))(end);
    },
  });
