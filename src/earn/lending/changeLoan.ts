import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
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

/**
 * `close` repays a running loan early, `repay` an overdue one. `collect` returns the collateral of a repaid loan, or what is left
 * of it after a liquidation.
 */
export type LoanOperation = 'close' | 'repay' | 'collect';

/**
 * Operation by the server's state: `PAID` loans were repaid, `DEFAULT` ones are overdue, and `CLOSEOUT_PAID` ones were
 * liquidated. The missing states allow no operation, as a repayment or liquidation is in progress.
 */
const operations: Partial<Record<SLendOrder['settle_state'], LoanOperation>> = {
  UNSETTLED: 'close',
  DEFAULT: 'repay',
  PAID: 'collect',
  CLOSEOUT_PAID: 'collect',
};

const isOwed = ({ repay_amount }: SLendOrder) => Number(repay_amount) > 0;

const statesWithDebt: ReadonlySet<SLendOrder['settle_state']> = new Set(['UNSETTLED', 'DEFAULT', 'unknown']);
/**
 * Whether the user has nothing to pay any more, also while a repayment or liquidation is in progress. Its record can still
 * contain the amount. After the collateral was collected (`collect_time`), the server can omit it.
 */
export const isNothingDue = ({ collect_time, repay_amount, settle_state }: SLendOrder): boolean =>
  Boolean(collect_time) || Number(repay_amount) === 0 || !statesWithDebt.has(settle_state);

/** Whether the request has ended without a loan. */
export const isRefused = ({ investment_state }: { investment_state?: unknown }): boolean =>
  investment_state === SLendInvestStatus.CANCELLED || investment_state === SLendInvestStatus.REJECTED;

/** Whether the loan was paid out to the user. If the state is unknown, an open debt shows it. */
export const isPaidOut = (order: SLendOrder): boolean =>
  order.investment_state === SLendInvestStatus.FILLED ||
  (order.investment_state === 'unknown' && isOwed(order));

/** The liquidation of the collateral, with the fields that are known. Undefined if there was none. */
export const collateralSaleOf = ({
  settle_state,
  transactions,
}: SLendOrder): Partial<SLendTransaction> | undefined =>
  settle_state.startsWith('CLOSEOUT')
    ? (transactions.find(({ type }) => type === 'closeout') ?? {})
    : undefined;

/**
 * The operation that is possible now. Debts in an unknown state can be repaid, too: otherwise the collateral would be liquidated.
 */
export const operationOf = (order: SLendOrder): LoanOperation | undefined => {
  const { settle_state, collect_time, end_time } = order;
  if (!isPaidOut(order) || collect_time) return undefined;
  if (settle_state !== 'unknown') return operations[settle_state];
  if (!isOwed(order)) return undefined;
  return end_time <= now() ? 'repay' : 'close';
};

/** Whether the operation was successful. A liquidation or an overdue loan doesn't count. */
const isOperationDone = ({ collect_time, settle_state }: SLendOrder, operation: LoanOperation): boolean =>
  operation === 'collect' ? Boolean(collect_time) : settle_state === 'SETTLING' || settle_state === 'PAID';

/**
 * Whether the loan is as good as the one that the user confirmed. The debt may have grown by 1%, as interest accrues daily. The
 * returned collateral must not have shrunk. Amounts that were known must still be known.
 */
const isAsGoodAsConfirmed = (
  confirmedOrder: SLendOrder,
  latest: SLendOrder,
  operation: LoanOperation,
): boolean => {
  if (operationOf(latest) !== operation || latest.return_coin !== confirmedOrder.return_coin) return false;
  const [debt, collateral] = [Number(confirmedOrder.repay_amount), Number(confirmedOrder.return_amount)];
  const costsNoMore = operation === 'collect' || Number(latest.repay_amount) <= debt * 1.01;
  return (
    (Number.isNaN(debt) || costsNoMore) &&
    (Number.isNaN(collateral) || Number(latest.return_amount) >= collateral)
  );
};

/** Whether the collateral was liquidated before the loan could be repaid. */
const isLiquidatedInstead = (result: unknown, operation: LoanOperation): boolean =>
  operation !== 'collect' && isRecord(result) && String(result.settle_state).startsWith('CLOSEOUT');

export const loanLockKey = (orderId: string) => `structuredLoan/${orderId}`;

const successTexts = {
  close: 'structured_lend_repaid',
  repay: 'structured_lend_repaid',
  collect: 'structured_lend_collected',
} as const;

/**
 * Repays a loan, or collects its collateral. The request contains no amounts, and the page can be hours old, so the user confirms
 * the order as it is now.
 */
export const changeLoan = (
  orderId: string,
  operation: LoanOperation,
  confirm: (order: SLendOrder) => Observable<boolean>,
): Promise<ChangeOutcome<unknown>> =>
  change<{ orderId: string; operation: LoanOperation }, unknown>({
    lockKey: loanLockKey(orderId),
    kind: `earn.endLoan/${operation}`,
    choice: { orderId, operation },
    precondition: noPrecondition('asks about the current loan, and compares it again before sending'),
    steps: async (choice, { askUser, check, send }) => {
      const read = () => StructuredLendApi.getOrderStatusById(choice.orderId);
      const confirmed: { order?: SLendOrder } = {};
      // Runs again before the request, and then compares the loan with the one that the user confirmed.
      await check(async () => {
        const latest = await firstValueFrom(read());
        if (!isAsGoodAsConfirmed(confirmed.order ?? latest, latest, choice.operation)) {
          void queries.refresh(loanOrdersKey);
          throw { message: $st('refused_changed') };
        }
        confirmed.order ??= latest;
      });
      // Undefined if the check failed while an earlier request is unanswered: `send` then searches for its result.
      if (confirmed.order) await askUser(confirm(confirmed.order));
      const result = await send<unknown>(
        (id) => StructuredLendApi[choice.operation](choice.orderId, id),
        () =>
          read().pipe(
            map((found) => {
              if (isOperationDone(found, choice.operation)) return found;
              // Ends the search: a liquidated loan can't be repaid anymore. `send` returns `found`.
              return isLiquidatedInstead(found, choice.operation) ? new CancelledSince(found) : undefined;
            }),
          ),
      );
      if (isLiquidatedInstead(result, choice.operation)) throw { message: $st('refused_changed') };
    },
    onOutcome: (outcome) => {
      RefreshBalancesFull();
      void queries.refresh(loanOrdersKey);
      reportOutcome($st(successTexts[operation]))(outcome);
    },
  });
