import {
  booleanFields,
  type Data,
  defineRecord,
  flag,
  list,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  text,
  texts,
  toNumberOrZero,
  toTimestamp,
} from '@/network/answer/fields';
import { isWaitingForTrigger } from './gridFields';
import { coinFields, profits, withNames } from './portfolioFields';

// Records of rebalancing bots, which keep the value of each coin at a fixed share of the portfolio, and of recurring purchases.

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

/** `isLeverage`: the coin is a leveraged token. */
const convertCoin = defineRecord({ ...coinFields, signal_param: text(), isLeverage: flag() });
/** Recurring purchases of several coins. */
export const convertEnhancedAip = defineRecord({
  coins: list(convertCoin),
  // `totalInvest`: amount spent so far.
  ...numbersOrNaN('profit', 'totalInvest'),
});
