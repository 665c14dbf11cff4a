import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { getSmartTradeRequest, smartTradeCost } from '@/bot/orders/smartTrade';
import { getTrailingStopRequest, parseStopLimitRequest } from '@/bot/orders/waitingOrders';
import { SmartTradeType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { priceWithFee } from '@/spot/orders/fees';
import type { kinds } from './kind';
import type { OrderDraft } from './orderDraft';

// Single orders, which the server runs as bots. Functions such as `stopLimit` create the order types, and `orderKinds` combines
// them into forms, with a tab for each type. A `trailingOrder` only buys or only sells. A `trailingStop` always ends with a sale,
// but can buy the coins first.

/** Values that change while the form is open. */
export interface LiveValues {
  latest: Numeric;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  /** As a fraction. Empty while loading. */
  feeRate: Numeric;
}
type Order = OrderDraft & LiveValues & { symbol: ExchangeSymbol };

/** An order type of a kind, with its fields and its request. */
export interface OrderType {
  /** Tab title. */
  title: PlainMessageId;
  side: 'buy' | 'sell';
  /** Labels of the price fields. */
  prices: Partial<Record<'trigger' | 'price', PlainMessageId>>;
  /** Requires a distance at which the order trails the price. */
  hasTrailing?: boolean;
  /** Rejects a trigger price that the market has already passed. Without it, the trigger can be on either side of the price. */
  rejectsPassedTrigger?: boolean;
  /** Offers a take-profit and stop-loss for the bought coins. */
  hasExits?: boolean;
  /** The user enters how much to spend, in the quote coin, instead of how much to buy. */
  isSpending?: boolean;
  /** Sells when the price has fallen back from its peak by the trailing distance. */
  isTrailingStop?: boolean;
  /**
   * Cost of one unit of the entered amount, with fees. 1 if the amount is already in the coin that the user spends, such as the
   * coin to be sold. 0 while a price is missing.
   */
  costOf: (order: OrderDraft & { feeRate: Numeric }) => SafeDecimal;
  requestOf: (order: Order) => OrderRequest;
}

/** For amounts in the coin that is spent. */
const unitCost = () => new SafeDecimal(1);
const withFee = ({ price, feeRate }: { price: string; feeRate: Numeric }) => priceWithFee(price, feeRate);

/** Buys coins, and sells them later at a take-profit or stop-loss. */
const smartTrade = ({ isMarket }: { isMarket: boolean }): OrderType => ({
  title: isMarket ? 'order_form_market' : 'order_form_limit',
  side: 'buy',
  prices: isMarket ? {} : { price: 'order_form_buy_price' },
  hasExits: true,
  isSpending: isMarket,
  costOf: isMarket ? unitCost : withFee,
  // Leaves out the trigger price: purchases at a limit or market price have none.
  requestOf: ({ price, trailing, trigger: _trigger, ...order }) => {
    // Without a price, the server would place a market order.
    if (!isMarket && !isPositive(price)) throw invalidFormError($st('trade_error_input_price'));
    return {
      smartTradeParams: getSmartTradeRequest(
        {
          ...order,
          buy: isMarket ? '' : price,
          // The bot follows the price from the take-profit on, so trailing requires one.
          trailingPercent: isPositive(order.takeProfit) ? trailing : '',
        },
        order.latest,
      ),
    };
  },
});

/**
 * A single purchase or sale. After the price has reached the trigger, the bot waits while it gets even better, and trades when it
 * has reversed by the trailing distance.
 */
const trailingOrder = (smartType: keyof typeof SmartTradeType): OrderType => {
  const isSale = smartType === SmartTradeType.smart_trade_sell_only;
  return {
    title: isSale ? 'order_form_sell' : 'order_form_buy',
    side: isSale ? 'sell' : 'buy',
    prices: { trigger: 'word_trigger_price' },
    hasTrailing: true,
    rejectsPassedTrigger: true,
    costOf: ({ trigger, trailing, feeRate }) =>
      isSale ? unitCost() : smartTradeCost({ smartType, trigger, trailingPercent: trailing, feeRate }),
    requestOf: ({ trigger, trailing, symbol, amount, baseAvailable, quoteAvailable, feeRate, latest }) => ({
      smartTradeParams: getSmartTradeRequest(
        {
          smartType,
          trigger,
          trailingPercent: trailing,
          symbol,
          amount,
          baseAvailable,
          quoteAvailable,
          feeRate,
        },
        latest,
      ),
    }),
  };
};

/** Places a limit order when the market reaches the trigger price. */
const stopLimit = (side: 'buy' | 'sell'): OrderType => ({
  title: side === 'buy' ? 'order_form_buy' : 'order_form_sell',
  side,
  prices: { trigger: 'word_trigger_price', price: 'order_form_price' },
  costOf: side === 'buy' ? withFee : unitCost,
  requestOf: (order) => ({ stopLimitParam: parseStopLimitRequest({ ...order, side }) }),
});

/**
 * Sells when the price has fallen back from its peak by the trailing distance. `buy`: the bot first buys the coins. `sell`: the
 * user already has them.
 */
const trailingStop = (side: 'buy' | 'sell'): OrderType => ({
  title: side === 'buy' ? 'order_form_buy_first' : 'order_form_own_coins',
  side,
  prices: side === 'buy' ? { price: 'order_form_buy_price' } : { trigger: 'word_trigger_price' },
  hasTrailing: true,
  rejectsPassedTrigger: side === 'sell',
  isTrailingStop: true,
  costOf: side === 'buy' ? withFee : unitCost,
  requestOf: ({ trailing, ...order }) => ({
    gridProParam: getTrailingStopRequest({
      ...order,
      side,
      // For coins that the user already has, this is the price from which the bot follows the market.
      price: side === 'buy' ? order.price : order.trigger,
      trailingPercent: trailing,
    }),
  }),
});

interface OrderKind {
  /** Order types that the form offers as tabs. */
  orderTypes: readonly OrderType[];
  /** Index in `orderTypes` of an existing order (`data`), so that a copy of it opens with the same tab. */
  typeIndexOf: (data: Data) => number;
}
const alwaysFirst = () => 0;
/**
 * For smart trades and trailing stops. Their first type buys at a price that the user sets (`buy`). The second type has no such
 * price: it buys at the market price, or sells coins that the user already has.
 */
const typeIndexByBuyPrice = ({ buy }: Data) => (Number(buy) > 0 ? 0 : 1);

/** Order types by kind. Signal copies have a separate form. */
export const orderKinds: Partial<Record<string, OrderKind>> = {
  smartTrade: {
    orderTypes: [smartTrade({ isMarket: false }), smartTrade({ isMarket: true })],
    typeIndexOf: typeIndexByBuyPrice,
  },
  trailingBuy: { orderTypes: [trailingOrder('smart_trade_buy_only')], typeIndexOf: alwaysFirst },
  trailingSell: { orderTypes: [trailingOrder('smart_trade_sell_only')], typeIndexOf: alwaysFirst },
  stopLimit: {
    orderTypes: [stopLimit('buy'), stopLimit('sell')],
    typeIndexOf: ({ side }) => (side === 'sell' ? 1 : 0),
  },
  trailingStop: {
    orderTypes: [trailingStop('buy'), trailingStop('sell')],
    typeIndexOf: typeIndexByBuyPrice,
  },
} satisfies Record<Exclude<(typeof kinds)[number]['key'], 'smart_copy'>, OrderKind>;
