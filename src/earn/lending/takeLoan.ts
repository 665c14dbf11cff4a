import { DeviceEventEmitter } from 'react-native';
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { findSent } from '@/component/change/findSent';
import { mayBeDone, tellEnd } from '@/component/change/tellEnd';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { STRUCTURED_LEND_CREATE_EMITTER_KEY } from './loanOrders';
import { type SLendProduct, StructuredLendApi } from './StructuredLendApi';

export const newLoan = 'structuredLoan/new';

interface Loan {
  product: SLendProduct;
  /** Of the coin that stands for it. */
  amount: string;
  /** How much of its value is lent. */
  mode: string;
  isPaidByItself: boolean;
}

/** Puts a coin aside, for which dollars are lent. */
export const takeLoan = ({ product: { product_id, base }, amount, mode, isPaidByItself }: Loan) =>
  change({
    thing: newLoan,
    what: 'borrow',
    choice: { product_id, amount, mode, auto_repay: isPaidByItself },
    steps: (choice, { send }) =>
      send<unknown>(
        (once) => StructuredLendApi.createSLendOrder(choice, once),
        (sent) =>
          StructuredLendApi.getRunningSLendOrders().pipe(
            map(({ orders }) =>
              findSent(
                orders,
                sent,
                // Loans don't keep the id of their request.
                { id: 'order_id', ownId: 'order_id', time: 'create_time' },
                { coin: base, amount: choice.amount, auto_repay: choice.auto_repay },
              ),
            ),
          ),
      ),
    tell: (end) => {
      RefreshBalancesFull();
      if (mayBeDone(end)) DeviceEventEmitter.emit(STRUCTURED_LEND_CREATE_EMITTER_KEY);
      tellEnd($st('structured_lend_requested'))(end);
    },
  });
