import { firstValueFrom, type Observable } from 'rxjs';
import { confirmHeldOrder, type CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type EditedOrder, tellEdited } from '@/trade_api/submit/editedOrder';
import { CalculateUtils } from '../../account/CalculateUtils';
import { type CustomFuturesOrder, getActiveOrders, refreshCustomOrders } from '../../exit/customOrders';
import { findFuturesOrder, postCustomOrder } from '../../order/createFutureOrder';
import { TradeValidator } from '../../order/TradeValidator';
import { findEnded, orderInWork, sendCancelOrder } from './cancelOrder';

const gone = () => ({ code: 'ORDER_GONE', message: $st('orders_gone') });

/** What is left to be ordered. Throws when there is nothing, or too little for an order. */
const restOf = (order: CustomFuturesOrder, { price, amount }: EditedOrder, symbol: ExchangeSymbol) => {
  const rest = new SafeDecimal(amount).minus(order.filled);
  if (!rest.greaterThan(0))
    throw {
      code: 'AMOUNT_FILLED',
      message: $st('orders_edit_below_filled', { filled: order.filled, coin: symbol.baseDisplay }),
    };
  const isClosing = CalculateUtils.isClosePosition(order.side, order.position_side);
  const error = TradeValidator.validateLimitQty(rest, symbol, price, isClosing);
  if (error) throw error;
  return rest.toFixed();
};

interface Answers {
  /** Whether the old order may go. */
  confirm: () => Observable<boolean>;
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify: CreateOrderVerify;
}

/**
 * The old order goes first, and a new one takes its place for what was not filled by then: together they never trade
 * more than the user has asked for.
 */
export const editOrder = (
  shown: CustomFuturesOrder,
  edited: EditedOrder,
  symbol: ExchangeSymbol,
  { confirm, verify }: Answers,
) =>
  change({
    thing: orderInWork(shown.id),
    what: 'edit',
    choice: edited,
    steps: async (chosen, tools) => {
      const { rows } = await firstValueFrom(getActiveOrders({ symbol: shown.symbol, limit: 100 }));
      const open = rows.find(({ id }) => id === shown.id);
      if (!open) throw gone();
      restOf(open, chosen, symbol);
      await tools.ask(confirm());
      await sendCancelOrder(open, tools);
      const ended = await firstValueFrom(findEnded(open));
      if (!ended) throw gone();
      const amount = restOf(ended, chosen, symbol);
      const { side, position_side, type } = open;
      const request = {
        symbol: open.symbol,
        type,
        side,
        position_side,
        price: chosen.price,
        amount,
        confirmed_sensitive: true,
      };
      const created = await tools.send(
        (once, txnID) => postCustomOrder({ ...request, txn_id: txnID ?? '' }, once),
        (once) => findFuturesOrder(once, open.symbol),
        confirmHeldOrder(verify),
      );
      refreshCustomOrders();
      return created;
    },
    tell: tellEdited,
  });
