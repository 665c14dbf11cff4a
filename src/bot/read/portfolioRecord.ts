import { MTGFuturesOpenManualStatus } from '@/bot/terms';
import { StructuredCopyOrderType } from '@/earn/dual/bot/autoTerms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  flag,
  id,
  list,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  rawValue,
  text,
  texts,
  toNumberOrZero,
  toTimestamp,
} from '@/network/answer/fields';
import { isWaitingForTrigger } from './spotGridRecord';

// Records of bots that hold several coins: martingales, rebalancing bots, copies of signals or of a trader, and recurring
// purchases.
//
// "Signal" has two meanings here. For martingales, it is what starts the next round, such as a delay or the user. Copies follow the
// signals of an expert: when to buy and sell.

/** 0 in the parsed record: `profit/portfolioProfit` calculates them from the current prices. */
const profits = calculatedLaterFields(
  'totalProfit',
  'unRealizedProfit',
  'profitPercent',
  'unrealizedProfitPercent',
  'totalProfitPercent',
);

/** Quantities are in the coin. Closed bots have the final one in `closeBaseAmount`, martingales in `currentBaseAmount`. */
const coinFields = {
  base: id(),
  isDeleted: flag(),
  ...numbersOrNaN('closePrice', 'closeBaseAmount', 'currentBaseAmount'),
};
/** `isLeverage`: the coin is a leveraged token. */
const convertCoin = defineRecord({ ...coinFields, signal_param: text(), isLeverage: flag() });
/** A coin of a portfolio, with its target share `percent`, a fraction despite its name. */
const convertShare = defineRecord({
  ...coinFields,
  ...numbersOrNaN('percent', 'initPrice', 'initBaseAmount', 'slippage'),
  /** Trigger price of this coin. 0 if there is none. */
  condition: numberOrZero(),
  /** Start of the bot in milliseconds, if the trigger price of this coin has started it. 0 otherwise. */
  triggerTime: { read: (value: unknown) => toNumberOrZero(toTimestamp(value)) },
  closeSlippage: optionalAmount(),
  conditionDirection: text(),
});

/** A coin of a martingale, with its price steps. Ratios and percentages are fractions: 0.05 is 5%. */
const convertMartingaleCoin = defineRecord({
  ...coinFields,
  ...texts('priceScaleType', 'signal_type'),
  priceScaleParam: rawValue,
  ...numbersOrZero(
    'takeProfitRatio',
    'takeProfitTrailingPercent',
    'priceScaleTrailingPercent',
    'safetyOrders',
    'volumeScale',
    'maxActiveSafetyOrders',
    'condition',
    'stopScalingPrice',
    'stopScalingPriceBottom',
  ),
});

const withNames =
  <Coin extends { base: string }>(convert: (data: Data) => Coin) =>
  (data: Data) => {
    const coin = convert(data);
    return { ...coin, baseDisplay: SymbolDataProvider.getCoinDisplay(coin.base) };
  };

const convertMartingaleFields = defineRecord({
  coins: list(withNames(convertMartingaleCoin)),
  isMulti: flag(),
  subType: text(),
  ...numbersOrNaN('totalInvest', 'maxActiveCoins'),
  currentRoundBase: text(),
  ...numbersOrNaN('profit', 'currentQuoteAmount', 'roundCount'),
  // Fractions of the investment, despite their names. The unrealized one limits the loss of the current round only.
  stopLossPercent: numberOrZero('stop_loss_percentage'),
  unrealizedStopLossPercent: numberOrZero('unrealized_stop_loss_percentage'),
  stopProfitPercent: numberOrZero('stop_profit_percentage'),
  ...profits,
});
export const convertMartingale = (data: Data) => ({
  ...convertMartingaleFields(data),
  isConditionAndNotTriggered: isWaitingForTrigger(data),
});
export type MartingaleOrder = ReturnType<typeof convertMartingale>;

const convertFuturesMartingaleFields = defineRecord({
  portfolio: list(
    defineRecord({
      base: id(),
      ...texts('signal_type', 'condition_direction'),
      trend: text(),
      condition: numberOrZero(),
      signal_param: rawValue,
    }),
  ),
  trend: text(),
  ...numbersOrNaN('profit', 'trx_24h', 'averageDailyRounds', 'round_count'),
  ...texts('risk_status', 'margin_status', 'open_manual_status'),
});
export const convertFuturesMartingale = (data: Data) => {
  const fields = convertFuturesMartingaleFields(data);
  return {
    ...fields,
    /** "long" or "short". Some servers store it in the bot's only coin. */
    trend: fields.trend ?? fields.portfolio[0]?.trend,
    isConditionAndNotTriggered: isWaitingForTrigger(data),
    /**
     * The next round waits for the user to start it. The status can be outdated after the user has chosen another signal, so the
     * signal must be "manual", too.
     */
    isWaitingForUser:
      fields.open_manual_status === MTGFuturesOpenManualStatus.openWaiting &&
      (fields.portfolio[0]?.signal_type ?? 'manual') === 'manual',
  };
};

const convertRebalanceFields = defineRecord({
  coins: list(withNames(convertShare), 'portfolio'),
  ...texts('subType', 'userOrderName', 'rebalanceParam', 'rebalanceTriggerType'),
  ...booleanFields('rebalanceEnabled', 'conditionTriggered'),
  ...numbersOrNaN('totalInvest', 'initQuoteAmount'),
  ...numbersOrNaN('profit', 'currentQuoteAmount', 'closedQuoteAmount', 'rebalanceRecordCount'),
  // Fractions of the investment, despite their names.
  ...numbersOrZero('stopProfitPercent', 'stopLossPercent'),
  ...profits,
});
export const convertSmartRebalance = (data: Data) => ({
  ...convertRebalanceFields(data),
  isConditionAndNotTriggered: isWaitingForTrigger(data),
});
export type SmartRebalanceOrder = ReturnType<typeof convertSmartRebalance>;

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

/** Recurring purchases of several coins. */
export const convertEnhancedAip = defineRecord({
  coins: list(convertCoin),
  // `totalInvest`: amount spent so far.
  ...numbersOrNaN('profit', 'totalInvest'),
});
