import { map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { loanOrdersKey } from './loanOrders';
import {
  SLendInvestStatus,
  type SLendOrder,
  type SLendSettleStatus,
  StructuredLendApi,
} from './StructuredLendApi';

export type LoanOperation = 'close' | 'repay' | 'collect';

const operations: Partial<Record<SLendSettleStatus, LoanOperation>> = {
  UNSETTLED: 'close',
  DEFAULT: 'repay',
  PAID: 'collect',
  CLOSEOUT_PAID: 'collect',
};

/** What its user can do with a loan in its present state. */
export const operationOf = (order: SLendOrder): LoanOperation | undefined => {
  const { investment_state, settle_state, collect_time } = order;
  const isPaidOut = investment_state === SLendInvestStatus.FILLED && !collect_time;
  return isPaidOut && settle_state ? operations[settle_state] : undefined;
};

/** Whether an operation has gone through. A loan can also be sold or fall due meanwhile, which is something else. */
const isDone = ({ collect_time, settle_state }: SLendOrder, operation: LoanOperation): boolean =>
  operation === 'collect' ? Boolean(collect_time) : settle_state === 'SETTLING' || settle_state === 'PAID';

/** What is busy while a loan is being changed. */
export const loanInWork = (orderId: string) => `structuredLoan/${orderId}`;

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
): Promise<End<unknown>> =>
  change<{ orderId: string; operation: LoanOperation }, unknown>({
    thing: loanInWork(orderId),
    what: operation,
    choice: { orderId, operation },
    steps: async (choice, { ask, send }) => {
      const read = () => StructuredLendApi.getOrderStatusById(choice.orderId);
      const order = await ask(read());
      if (operationOf(order) !== choice.operation) {
        void queries.refresh(loanOrdersKey);
        toast($st('structured_lend_changed'));
        await ask(of(false));
      }
      await ask(confirm(order));
      return send<unknown>(
        (id) => StructuredLendApi[choice.operation](choice.orderId, id),
        () => read().pipe(map((found) => (isDone(found, choice.operation) ? found : undefined))),
      );
    },
    tell: (end) => {
      RefreshBalancesFull();
      void queries.refresh(loanOrdersKey);
      tellEnd($st(accepted[operation]))(end);
    },
  });
