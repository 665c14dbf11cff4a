import { StructuredCopyOrderType } from '@/earn/dual/bot/autoTerms';
import {
  calculatedLaterFields,
  defineRecord,
  flag,
  list,
  numberOrNaN,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  text,
  texts,
} from '@/network/answer/fields';
import { coinFields } from './portfolioFields';

// Records of bots that copy the trades of another user: either a trader, or an expert whose signals say when to buy and sell.

/** A coin of copied signals, with its position if the perpetual is traded. */
const convertCopiedCoin = defineRecord({
  ...coinFields,
  /** Traded coin, if it has another name. */
  tradeBase: text(),
  signal_param: text(),
  /** The coin is a leveraged token. */
  isLeverage: flag(),
  leverage: optionalAmount(),
  // `qty_…` are positions in the coin, negative for shorts. `amount_…` are payments in the quote coin, negative for purchases.
  ...numbersOrNaN('qty_long', 'amount_long'),
  // Records can omit these if they are 0. `maint_price` is the liquidation price.
  ...numbersOrZero('qty_short', 'amount_short', 'amount_settle', 'maint_price'),
});
export const convertSmartCopy = defineRecord({
  coins: list(convertCopiedCoin),
  ...texts('market', 'trade_type', 'signalName', 'cate_type'),
  quoteOriginalInvestment: numberOrNaN(),
  // End of the right to follow the signals, in milliseconds. -1 and 0 mean that it never ends.
  ...numbersOrZero('expiredAt'),
  ...numbersOrNaN('currentQuoteAmount', 'profit', 'totalProfit'),
  unRealizedProfit: numberOrNaN('unrealized_profit'),
  ...calculatedLaterFields('profitPercent', 'unrealizedProfitPercent', 'totalProfitPercent'),
});
export type SmartCopyOrder = ReturnType<typeof convertSmartCopy>;

/** Whether a copy trades perpetuals. Records have two fields for the market: one is enough. */
export const isFuturesCopy = (copy?: Pick<SmartCopyOrder, 'market' | 'trade_type'>): boolean =>
  copy?.market === 'perpFutures' || copy?.trade_type === 'futures';

/** Whether a copy follows a trader. All others follow signals. */
export const isTraderCopy = (copy?: Pick<SmartCopyOrder, 'cate_type'>): boolean =>
  copy?.cate_type === StructuredCopyOrderType.trader_copy;

/** Leverage of a copy. Leveraged tokens are ignored, as they have none of their own. */
export const leverageOfCopy = (copy?: Pick<SmartCopyOrder, 'coins'>): number | undefined =>
  copy?.coins.find(({ isLeverage }) => !isLeverage)?.leverage;
