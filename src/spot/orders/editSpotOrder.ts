import { firstValueFrom } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { askHeld } from '@/order/submit/askHeld';
import { type EditedOrder, tellEdited } from '@/order/submit/editedOrder';
import { orderGone } from '@/order/submit/orderGone';
import { sendOrder } from '@/order/submit/sendOrder';
import { sendCancelSpotOrder } from './cancelSpotOrder';
import { checkLimitPrice } from './checkLimitPrice';
import { priceWithFee } from './fees';
import { isPurchase } from './isPurchase';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';
import { getSpotOrder } from './orderRequests';
import { createSpotOrder, findSpotOrder, spotSizeOf, type SpotUIOrder } from './spotOrder';

const readNow = ({ symbol, id }: ExchangeOrder) => firstValueFrom(getSpotOrder(symbol, id));

/** What an order still waits for; unknown where the exchange doesn't tell what was filled. */
const restOf = ({ exchangeCustomOrder: inner }: ExchangeOrder, amount: string | number) =>
  new SafeDecimal(amount).minus(inner?.filled_amount ?? Number.NaN);

/** What is left to be ordered. Throws when there is nothing, or too little for an order. */
const newOrderOf = (
  order: ExchangeOrder,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
): SpotUIOrder => {
  const rest = restOf(order, amount);
  const { filled_amount: filled = 0, side, type } = order.exchangeCustomOrder ?? {};
  const isBuy = isPurchase(side);
  if (rest.isNaN() || isBuy === undefined) throw new Error($st('error_code_FIGURE_UNKNOWN'));
  if (!rest.greaterThan(0))
    throw new Error($st('orders_edit_below_filled', { filled: $stn(filled), coin: symbol.baseDisplay }));
  const form: SpotUIOrder = {
    symbol,
    side: isBuy ? 'BUY' : 'SELL',
    orderType: 'LIMIT',
    isPostOnly: type === ExchangeOrderType.post,
    amount: rest.toFixed(),
    price,
    curPrice: price,
  };
  spotSizeOf(form);
  return form;
};

/** How much an order holds back: of the quote coin for a purchase, with its fee, and of the base coin for a sale. */
const costOf = (order: ExchangeOrder, price: string | number, amount: string | number, feeRate: number) =>
  restOf(order, amount).times(isPurchase(order.exchangeCustomOrder?.side) ? priceWithFee(price, feeRate) : 1);

interface Options {
  symbol: ExchangeSymbol;
  /** What the user can spend beside what the order holds back. */
  available: number;
  /** The share of its value that an order costs if it trades at once. */
  feeRate?: number;
  verify: CreateOrderVerify;
  /** The old order is gone. What the exchange asks about the new one must not be covered. */
  onCancelled?: () => void;
}

/**
 * The old order goes first, and a new one takes its place for what was not filled by then: together they never trade
 * more than the user has asked for.
 */
export const editSpotOrder = async (
  shown: ExchangeOrder,
  edited: EditedOrder,
  { symbol, available, feeRate = 0, verify, onCancelled }: Options,
) => {
  const end = await change({
    lockKey: spotOrderLockKey(shown.id),
    what: 'spot.edit',
    choice: edited,
    basis: basisNotDeclared,
    steps: async (chosen, tools) => {
      const open = await readNow(shown);
      const inner = open?.exchangeCustomOrder;
      if (!open?.isRunning || !inner) throw orderGone();
      newOrderOf(open, chosen, symbol);
      const isBuy = isPurchase(inner.side);
      const more = costOf(open, chosen.price, chosen.amount, feeRate).minus(
        costOf(open, inner.price, inner.amount, feeRate),
      );
      if (more.greaterThan(available)) {
        const coin = isBuy ? symbol.quoteDisplay : symbol.baseDisplay;
        throw new Error($st('spot_order_too_much', { coin }));
      }
      const isPostOnly = inner.type === ExchangeOrderType.post;
      const side = isBuy ? 'BUY' : 'SELL';
      await tools.check(() => checkLimitPrice({ pair: open, side, price: chosen.price, isPostOnly }));
      await sendCancelSpotOrder(open, tools);
      onCancelled?.();
      const ended = await readNow(shown);
      if (!ended || ended.isRunning) throw orderGone();
      const order = newOrderOf(ended, chosen, symbol);
      return sendOrder(tools, {
        lockKey: spotOrderLockKey(open.id),
        request: (once, txnID) => createSpotOrder(order, once, txnID),
        look: (sent) => findSpotOrder(order, sent),
        verify,
        askAgain: () => askHeld({ ...order, pair: symbol }),
      });
    },
    tell: tellEdited(shown.id, symbol),
  });
  await refreshSpotOrders();
  return end;
};
