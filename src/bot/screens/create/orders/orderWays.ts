import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { invalidForm } from '@/bot/invalidForm';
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

/** What moves by itself. */
export interface Money {
  latest: Numeric;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  feeRate: Numeric;
}
type Order = OrderDraft & Money & { symbol: ExchangeSymbol };

/** One way in which a kind trades: its fields, and the request that they make. */
interface OrderWay {
  /** Tells it from the other ways of its kind. */
  title: PlainMessageId;
  /** What it does, in a sentence. */
  text: PlainMessageId;
  side: 'buy' | 'sell';
  /** The prices that it asks for, in their order, each by the name that it has here. */
  prices: Partial<Record<'trigger' | 'price', PlainMessageId>>;
  hasTrailing?: boolean;
  /** From its trigger on it follows the price: one that has been passed already is refused. */
  isFollowing?: boolean;
  /** Sells by itself afterwards. */
  hasExits?: boolean;
  /** The amount is money that is spent at the market. */
  isSpending?: boolean;
  /** The coins are sold again, at worst that much below their price: the sale must not be too small either. */
  sellsLower?: boolean;
  /** What the balance pays for each coin; 0 while a price is missing. */
  costOf: (order: OrderDraft & { feeRate: Numeric }) => SafeDecimal;
  requestOf: (order: Order) => OrderRequest;
}

const one = () => new SafeDecimal(1);
const withFee = ({ price, feeRate }: { price: string; feeRate: Numeric }) => priceWithFee(price, feeRate);

const smart = (isMarket: boolean): OrderWay => ({
  title: isMarket ? 'order_form_market' : 'order_form_limit',
  text: 'order_form_smart_does',
  side: 'buy',
  prices: isMarket ? {} : { price: 'order_form_buy_price' },
  hasExits: true,
  isSpending: isMarket,
  costOf: isMarket ? one : withFee,
  requestOf: ({ price, trailing, trigger: _none, ...order }) => {
    // Without a price, it would buy at the market.
    if (!isMarket && !isPositive(price)) throw invalidForm($st('trade_error_input_price'));
    return {
      smartTradeParams: getSmartTradeRequest(
        // The sale follows the price only where there is a take-profit to begin at.
        {
          ...order,
          buy: isMarket ? '' : price,
          trailingPercent: isPositive(order.takeProfit) ? trailing : '',
        },
        order.latest,
      ),
    };
  },
});

const turning = (smartType: keyof typeof SmartTradeType): OrderWay => {
  const isSale = smartType === SmartTradeType.smart_trade_sell_only;
  return {
    title: isSale ? 'order_form_sell' : 'order_form_buy',
    text: isSale ? 'order_form_trailing_sell_text' : 'order_form_trailing_buy_text',
    side: isSale ? 'sell' : 'buy',
    prices: { trigger: 'word_trigger_price' },
    hasTrailing: true,
    isFollowing: true,
    costOf: ({ trigger, trailing, feeRate }) =>
      isSale ? one() : smartTradeCost({ smartType, trigger, trailingPercent: trailing, feeRate }),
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

const stopLimit = (side: 'buy' | 'sell'): OrderWay => ({
  title: side === 'buy' ? 'order_form_buy' : 'order_form_sell',
  text: 'order_form_stop_limit_text',
  side,
  prices: { trigger: 'word_trigger_price', price: 'order_form_price' },
  costOf: side === 'buy' ? withFee : one,
  requestOf: (order) => ({ stopLimitParam: parseStopLimitRequest({ ...order, side }) }),
});

const trailingStop = (side: 'buy' | 'sell'): OrderWay => ({
  title: side === 'buy' ? 'order_form_buy_first' : 'order_form_own_coins',
  text: side === 'buy' ? 'order_form_buy_first_text' : 'order_form_own_coins_text',
  side,
  prices: side === 'buy' ? { price: 'order_form_buy_price' } : { trigger: 'word_trigger_price' },
  hasTrailing: true,
  isFollowing: side === 'sell',
  sellsLower: true,
  costOf: side === 'buy' ? withFee : one,
  requestOf: ({ trailing, ...order }) => ({
    gridProParam: getTrailingStopRequest({
      ...order,
      side,
      price: side === 'buy' ? order.price : order.trigger,
      trailingPercent: trailing,
    }),
  }),
});

interface OrderKind {
  ways: readonly OrderWay[];
  /** Which of its ways an order went. */
  wayOf: (data: Data) => number;
}
const first = () => 0;
const secondWithoutPurchase = ({ buy }: Data) => (Number(buy) > 0 ? 0 : 1);

/** The orders that wait for a price, by the keys of their kinds. Signals have a form of their own. */
export const orderKinds: Partial<Record<string, OrderKind>> = {
  smartTrade: { ways: [smart(false), smart(true)], wayOf: secondWithoutPurchase },
  trailingBuy: { ways: [turning('smart_trade_buy_only')], wayOf: first },
  trailingSell: { ways: [turning('smart_trade_sell_only')], wayOf: first },
  stopLimit: {
    ways: [stopLimit('buy'), stopLimit('sell')],
    wayOf: ({ side }) => (side === 'sell' ? 1 : 0),
  },
  trailingStop: {
    ways: [trailingStop('buy'), trailingStop('sell')],
    wayOf: secondWithoutPurchase,
  },
} satisfies Record<Exclude<(typeof kinds)[number]['key'], 'smart_copy'>, OrderKind>;
