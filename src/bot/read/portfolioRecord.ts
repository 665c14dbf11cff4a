import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  amount,
  amounts,
  asTold,
  type Data,
  defineRecord,
  figure,
  figures,
  flag,
  flags,
  id,
  list,
  numberOf,
  optionalAmount,
  results,
  text,
  texts,
  timeOf,
} from '@/network/answer/fields';
import { isWaitingForTrigger } from './spotGridRecord';

// Bots that hold several coins at a time.

const profits = results(
  'totalProfit',
  'unRealizedProfit',
  'profitPercent',
  'unrealizedProfitPercent',
  'totalProfitPercent',
);

const coinFields = {
  base: id(),
  isDeleted: flag(),
  ...figures('closePrice', 'closeBaseAmount', 'currentBaseAmount'),
};
const convertCoin = defineRecord({ ...coinFields, signal_param: text(), isLeverage: flag() });
/** With its share of the whole. */
const convertShare = defineRecord({
  ...coinFields,
  ...figures('percent', 'initPrice', 'initBaseAmount', 'slippage'),
  condition: amount(),
  /** 0 before that. */
  triggerTime: { read: (value: unknown) => numberOf(timeOf(value)) },
  closeSlippage: optionalAmount(),
  conditionDirection: text(),
});

/** With the steps in which a martingale buys more of it. */
const convertStepped = defineRecord({
  ...coinFields,
  ...texts('priceScaleType', 'signal_type'),
  priceScaleParam: asTold,
  ...amounts(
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
  coins: list(withNames(convertStepped)),
  isMulti: flag(),
  ...texts('subType', 'currentRoundBase'),
  ...figures('profit', 'totalInvest', 'currentQuoteAmount', 'roundCount', 'maxActiveCoins'),
  // Named as in the request that changes them.
  stopLossPercent: amount('stop_loss_percentage'),
  unrealizedStopLossPercent: amount('unrealized_stop_loss_percentage'),
  stopProfitPercent: amount('stop_profit_percentage'),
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
      condition: amount(),
      signal_param: asTold,
    }),
  ),
  ...figures('profit', 'trx_24h', 'averageDailyRounds', 'round_count'),
  ...texts('risk_status', 'margin_status', 'open_manual_status'),
});
export const convertFuturesMartingale = (data: Data) => ({
  ...convertFuturesMartingaleFields(data),
  isConditionAndNotTriggered: isWaitingForTrigger(data),
});

const convertRebalanceFields = defineRecord({
  coins: list(withNames(convertShare), 'portfolio'),
  ...texts('subType', 'userOrderName', 'rebalanceParam', 'rebalanceTriggerType'),
  ...flags('rebalanceEnabled', 'conditionTriggered'),
  ...figures('profit', 'totalInvest', 'currentQuoteAmount', 'closedQuoteAmount'),
  ...figures('initQuoteAmount', 'rebalanceRecordCount'),
  ...amounts('stopProfitPercent', 'stopLossPercent'),
  ...profits,
});
export const convertSmartRebalance = (data: Data) => ({
  ...convertRebalanceFields(data),
  isConditionAndNotTriggered: isWaitingForTrigger(data),
});
export type SmartRebalanceOrder = ReturnType<typeof convertSmartRebalance>;

/** With its position, where it trades the perpetual of a coin. */
const convertFollowed = defineRecord({
  ...coinFields,
  /** The coin as it is traded, where that has another name. */
  tradeBase: text(),
  signal_param: text(),
  isLeverage: flag(),
  leverage: optionalAmount(),
  ...figures('qty_long', 'amount_long'),
  ...amounts('qty_short', 'amount_short', 'amount_settle', 'maint_price'),
});
export const convertSmartCopy = defineRecord({
  coins: list(convertFollowed),
  currentQuoteAmount: figure(),
  ...texts('market', 'trade_type', 'signalName', 'cate_type'),
  ...figures('profit', 'quoteOriginalInvestment'),
  ...amounts('expiredAt'),
  unRealizedProfit: figure('unrealized_profit'),
  totalProfit: figure('total_profit'),
  ...results('profitPercent', 'unrealizedProfitPercent', 'totalProfitPercent'),
});
export type SmartCopyOrder = ReturnType<typeof convertSmartCopy>;

/** With how much leverage a copy follows its signals: its coins have it, but for leveraged tokens. */
export const leverageOfCopy = (copy?: Pick<SmartCopyOrder, 'coins'>): number | undefined =>
  copy?.coins.find(({ isLeverage }) => !isLeverage)?.leverage;

export const convertEnhancedAip = defineRecord({
  coins: list(convertCoin),
  ...figures('profit', 'totalInvest'),
});
