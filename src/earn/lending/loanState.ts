import { now } from '@/network/clock/now';
import { SLendInvestStatus, type SLendOrder, type SLendTransaction } from './StructuredLendApi';

/**
 * What users can do with a loan, for which they have deposited coins as collateral. `close` repays a running loan early, `repay` an
 * overdue one. `collect` returns the collateral of a repaid loan, or what is left of it after a liquidation.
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
 * Whether the user has nothing to pay any more. `repay_amount` alone doesn't show this: the server can still send the old amount
 * while a repayment or liquidation is in progress, and can omit it after the user has collected the collateral.
 */
export const isNothingDue = ({ collect_time, repay_amount, settle_state }: SLendOrder): boolean =>
  Boolean(collect_time) || Number(repay_amount) === 0 || !statesWithDebt.has(settle_state);

/** Whether the request has ended without a loan. */
export const isRefused = ({ investment_state }: { investment_state?: unknown }): boolean =>
  investment_state === SLendInvestStatus.CANCELLED || investment_state === SLendInvestStatus.REJECTED;

/** Whether the user has received the loan. If the state is unknown, an open debt shows it. */
export const isGranted = (order: SLendOrder): boolean =>
  order.investment_state === SLendInvestStatus.FILLED ||
  (order.investment_state === 'unknown' && isOwed(order));

/** The liquidation, which sells the collateral, with the fields that are known. Undefined if there was none. */
export const collateralSaleOf = ({
  settle_state,
  transactions,
}: SLendOrder): Partial<SLendTransaction> | undefined => {
  if (!settle_state.startsWith('CLOSEOUT')) return undefined;
  return transactions.find(({ type }) => type === 'closeout') ?? {};
};

/** The operation that is possible now, if any. */
export const operationOf = (order: SLendOrder): LoanOperation | undefined => {
  const { settle_state, collect_time, end_time } = order;
  if (!isGranted(order) || collect_time) return undefined;
  if (settle_state !== 'unknown') return operations[settle_state];
  // Debts in an unknown state can be repaid, too: otherwise the collateral would be liquidated.
  if (!isOwed(order)) return undefined;
  return end_time <= now() ? 'repay' : 'close';
};

/** Whether the term has ended, but the loan isn't repaid. "repay" is only for such loans: running ones are repaid by "close". */
export const isOverdue = (order: SLendOrder): boolean => operationOf(order) === 'repay';
