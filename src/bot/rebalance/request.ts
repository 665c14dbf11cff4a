import { $st } from '@/base/texts/translate';
import { fractionOf, optionalFraction, optionalLoss } from '@/bot/create/formNumbers';
import { invalidFormError } from '@/bot/invalidFormError';
import type { SmartRebalanceSubType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isRuleComplete, type RebalanceRule, ruleRequest } from './rule';
import { areSharesComplete, type CoinShare } from './shares';
import { getSymbolSlippages, type RecommendedSlippage, type SlippageSettings } from './slippage';
import { checkNewStops } from './stopPercent';

/**
 * Start prices by the keys of the pairs: '1' if the price must rise to it, '-1' if it must fall. The first one reached starts the
 * whole bot.
 */
export type StartPrices = Partial<Record<string, { price: string; direction: '1' | '-1' }>>;

export interface Basket {
  subType: keyof typeof SmartRebalanceSubType;
  /** Pair of the form. Its quote coin is used for the investment. */
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  coins: readonly CoinShare[];
  startPrices: StartPrices;
  rule: RebalanceRule;
  /** Percentages. The loss has no sign. */
  takeProfit: string;
  stopLoss: string;
  slippage: SlippageSettings;
  /** Loaded from the server. Coins without a recommendation get a default limit. */
  recommendValue?: readonly RecommendedSlippage[];
  /** In the quote coin. */
  invest: string;
}

const baseOf = (key: string) => key.split('/')[0] ?? '';

/** Builds the request for a new portfolio. Throws the first error of the form. The investment isn't checked. */
export const getRebalanceRequest = (basket: Basket) => {
  const { subType, symbol, coins, startPrices, rule, takeProfit, stopLoss, slippage, recommendValue } =
    basket;
  if (coins.length < 2) throw invalidFormError($st('rebalance_few_coins'));
  if (!areSharesComplete(coins.map(({ percent }) => percent)))
    throw invalidFormError($st('rebalance_not_whole'));
  // The shares by rank of a momentum rule must also add up to 100%.
  if (!isRuleComplete(rule, coins.length)) throw invalidFormError($st('rebalance_not_whole'));
  const problem = checkNewStops({ takeProfit, stopLoss });
  if (problem) throw invalidFormError(problem);
  const symbols = coins.map(({ key }) => ({ base: baseOf(key), quote: symbol.quote }));
  const slippages = getSymbolSlippages({ settings: slippage, recommendValue, symbols });
  return {
    base: symbol.base,
    quote: symbol.quote,
    sub_type: subType,
    investment: basket.invest,
    portfolio: coins.map(({ key, percent }, i) => ({
      base: baseOf(key),
      percent: fractionOf(percent),
      slippage: slippages[i]?.slippage,
      condition: startPrices[key]?.price,
      condition_direction: startPrices[key]?.direction,
    })),
    ...ruleRequest(rule),
    stop_profit_percent: optionalFraction(takeProfit),
    stop_loss_percent: optionalLoss(stopLoss),
  };
};
