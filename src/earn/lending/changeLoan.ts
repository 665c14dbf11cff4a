import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { loanOrdersKey } from './loanOrders';
import { type LoanOperation, operationOf } from './loanState';
import { type SLendOrder, StructuredLendApi } from './StructuredLendApi';

/** Whether the collateral was collected, or the repayment has at least started. A liquidation or an overdue loan doesn't count. */
const isOperationDone = ({ collect_time, settle_state }: SLendOrder, operation: LoanOperation): boolean =>
  operation === 'collect' ? Boolean(collect_time) : settle_state === 'SETTLING' || settle_state === 'PAID';

/**
 * Whether the loan is as good as the one that the user confirmed. The debt may have grown by 1%, as interest accrues daily. The
 * returned collateral must not have shrunk. Amounts that were known must still be known.
 */
const isAsGoodAsConfirmed = (
  confirmedLoan: SLendOrder,
  latestLoan: SLendOrder,
  operation: LoanOperation,
): boolean => {
  if (operationOf(latestLoan) !== operation) return false;
  if (latestLoan.return_coin !== confirmedLoan.return_coin) return false;
  const collateral = Number(confirmedLoan.return_amount);
  const isCollateralAcceptable = Number.isNaN(collateral) || Number(latestLoan.return_amount) >= collateral;
  // Collecting the collateral repays nothing.
  if (operation === 'collect') return isCollateralAcceptable;
  const debt = Number(confirmedLoan.repay_amount);
  const isDebtAcceptable = Number.isNaN(debt) || Number(latestLoan.repay_amount) <= debt * 1.01;
  return isCollateralAcceptable && isDebtAcceptable;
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
    steps: async (choice, { askUser, check, isOnlySearching, send }) => {
      const readLoan = () => StructuredLendApi.getOrderStatusById(choice.orderId);
      let loanToConfirm: SLendOrder | undefined;
      const isAcceptable = (latestLoan: SLendOrder) =>
        loanToConfirm
          ? isAsGoodAsConfirmed(loanToConfirm, latestLoan, choice.operation)
          : operationOf(latestLoan) === choice.operation;
      // Runs now, to load the loan that the user confirms, and again right before the request, to compare the latest loan with it.
      await check(async () => {
        const latestLoan = await firstValueFrom(readLoan());
        if (!isAcceptable(latestLoan)) {
          void queries.refresh(loanOrdersKey);
          throw { message: $st('refused_changed') };
        }
        loanToConfirm ??= latestLoan;
      });
      // After a lost response, the loan may have changed already. `send` then only searches for the result of the earlier request, so
      // there is nothing to confirm.
      if (loanToConfirm && !isOnlySearching()) await askUser(confirm(loanToConfirm));
      const result = await send<unknown>(
        (id) => StructuredLendApi[choice.operation](choice.orderId, id),
        () =>
          readLoan().pipe(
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
