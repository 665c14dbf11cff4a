import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { canTrailIntoLoss, getSmartTradeRequest, smartTradeCost } from '@/bot/orders/smartTrade';
import { getTrailingStopRequest, parseStopLimitRequest } from '@/bot/orders/waitingOrders';
import { SmartTradeType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { priceWithFee } from '@/spot/orders/fees';
import type { kinds } from './kind';
import type { OrderDraft } from './orderDraft';

// Single orders, which the server runs as bots. Each bot kind has its own form, with a tab for each of its order types.
//
// Some orders trail the price: the bot follows it while it gets better, and trades when it has reversed by a percentage, the
// trailing distance.

/** Values that change while the form is open. */
export interface LiveValues {
  latest: Numeric;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  /** As a fraction. Empty while loading. */
  feeRate: Numeric;
}
type Order = OrderDraft & LiveValues & { symbol: ExchangeSymbol };

/** A tab of a form: the fields that it shows, and the request. */
export interface OrderType {
  /** Tab title. */
  title: PlainMessageId;
  side: 'buy' | 'sell';
  /** Label of the field for the price at which the order buys or sells. Undefined if there is no such field. */
  priceLabel?: PlainMessageId;
  /**
   * Shows the field for a trigger price, which the order waits for:
   * - `betterThanLatest`: the trigger can't be above the latest price for purchases, or below it for sales.
   * - `anyPrice`: it can be on either side.
   */
  trigger?: 'betterThanLatest' | 'anyPrice';
  /** Shows a required field for the trailing distance. */
  requiresTrailing?: boolean;
  /** Offers a take-profit and stop-loss for the bought coins. The take-profit can have a trailing distance, too. */
  hasExits?: boolean;
  /** The user enters how much to spend, in the quote coin, instead of how much to buy. */
  isSpending?: boolean;
  /**
   * Price at which the amount must reach the minimum value of an order, as in the check by `requestOf`. By default, it is the price
   * of the order itself, or else its trigger. `lowestSalePrice` is lower by the trailing distance.
   */
  minValueAt?: 'lowestSalePrice';
  /** Whether an existing order has this type, so that a copy of it opens with the same tab. */
  matches: (record: Data) => boolean;
  /**
   * Cost of one unit of the entered amount, with fees. 1 if the amount is already in the coin that the user spends, such as the
   * coin to be sold. 0 while a price is missing.
   */
  costOf: (order: OrderDraft & { feeRate: Numeric }) => SafeDecimal;
  /** For bots that buy coins, and trail the price to sell them: whether they can sell below the purchase price. */
  canSellAtLoss?: (draft: OrderDraft, latest: Numeric) => boolean;
  requestOf: (order: Order) => OrderRequest;
}

/** For amounts in the coin that is spent. */
const unitCost = () => new SafeDecimal(1);
const withFee = ({ price, feeRate }: { price: string; feeRate: Numeric }) => priceWithFee(price, feeRate);

/** Whether the record of a smart trade or a trailing stop has a purchase price. "0" stands for none. */
const hasBuyPrice = ({ buy }: Data) => Number(buy) > 0;

/** Buys coins, and sells them later at a take-profit or stop-loss. */
const smartTrade = ({ isMarket }: { isMarket: boolean }): OrderType => ({
  title: isMarket ? 'order_form_market' : 'order_form_limit',
  side: 'buy',
  priceLabel: isMarket ? undefined : 'order_form_buy_price',
  hasExits: true,
  isSpending: isMarket,
  matches: (record) => hasBuyPrice(record) !== isMarket,
  costOf: isMarket ? unitCost : withFee,
  canSellAtLoss: ({ price, takeProfit, trailing }, latest) =>
    canTrailIntoLoss({ buy: isMarket ? '' : price, takeProfit, trailingPercent: trailing }, latest),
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
const tradeAtReversal = (smartType: keyof typeof SmartTradeType): OrderType => {
  const isSale = smartType === SmartTradeType.smart_trade_sell_only;
  return {
    title: isSale ? 'order_form_sell' : 'order_form_buy',
    side: isSale ? 'sell' : 'buy',
    trigger: 'betterThanLatest',
    requiresTrailing: true,
    // Its form has no other type.
    matches: () => true,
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
  priceLabel: 'order_form_price',
  trigger: 'anyPrice',
  matches: (record) => (record.side === 'sell' ? 'sell' : 'buy') === side,
  costOf: side === 'buy' ? withFee : unitCost,
  requestOf: (order) => ({ stopLimitParam: parseStopLimitRequest({ ...order, side }) }),
});

/** Buys coins, and sells them when the price has fallen back from its peak by the trailing distance. */
const buyWithTrailingStop: OrderType = {
  title: 'order_form_buy_first',
  side: 'buy',
  priceLabel: 'order_form_buy_price',
  requiresTrailing: true,
  minValueAt: 'lowestSalePrice',
  matches: hasBuyPrice,
  costOf: withFee,
  // Trailing starts at the purchase price.
  canSellAtLoss: ({ price, trailing }, latest) =>
    canTrailIntoLoss({ buy: price, takeProfit: price, trailingPercent: trailing }, latest),
  requestOf: ({ trailing, ...order }) => ({
    gridProParam: getTrailingStopRequest({ ...order, side: 'buy', trailingPercent: trailing }),
  }),
};

/** The same for coins that the user already has. The bot follows the price once it has reached the trigger. */
const trailingStopForOwnCoins: OrderType = {
  title: 'order_form_own_coins',
  side: 'sell',
  trigger: 'betterThanLatest',
  requiresTrailing: true,
  minValueAt: 'lowestSalePrice',
  matches: (record) => !hasBuyPrice(record),
  costOf: unitCost,
  requestOf: ({ trailing, trigger, ...order }) => ({
    // For sales, `getTrailingStopRequest` expects the trigger as `price`.
    gridProParam: getTrailingStopRequest({
      ...order,
      side: 'sell',
      price: trigger,
      trailingPercent: trailing,
    }),
  }),
};

/** Order types by bot kind, in the order of their tabs. Signal copies have a separate form. */
export const orderTypesByKind: Partial<Record<string, readonly OrderType[]>> = {
  smartTrade: [smartTrade({ isMarket: false }), smartTrade({ isMarket: true })],
  trailingBuy: [tradeAtReversal('smart_trade_buy_only')],
  trailingSell: [tradeAtReversal('smart_trade_sell_only')],
  stopLimit: [stopLimit('buy'), stopLimit('sell')],
  trailingStop: [buyWithTrailingStop, trailingStopForOwnCoins],
} satisfies Record<Exclude<(typeof kinds)[number]['key'], 'smart_copy'>, readonly OrderType[]>;
