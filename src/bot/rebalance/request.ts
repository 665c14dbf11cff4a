import { $st } from '@/base/texts/translate';
import { fractionOf, optionalFraction, optionalLoss } from '@/bot/create/typed';
import { invalidForm } from '@/bot/invalidForm';
import type { SmartRebalanceSubType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isRuleWhole, type RebalanceRule, ruleRequest } from './rule';
import { areSharesWhole, type CoinShare } from './shares';
import { getSymbolSlippages, type RecommendedSlippage, type SlippageSettings } from './slippage';
import { checkStopPercents } from './stopPercent';

/** Prices at which coins start a bot, by the keys of their pairs. Coins that start at once are missing. */
export type StartPrices = Partial<Record<string, { price: string; direction: '1' | '-1' }>>;

export interface Basket {
  subType: keyof typeof SmartRebalanceSubType;
  /** Of the form: its quote coin pays for all. */
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  coins: readonly CoinShare[];
  startPrices: StartPrices;
  rule: RebalanceRule;
  /** In percent, the loss without its sign. */
  takeProfit: string;
  stopLoss: string;
  slippage: SlippageSettings;
  recommendValue?: readonly RecommendedSlippage[];
  invest: string;
}

const baseOf = (key: string) => key.split('/')[0] ?? '';

/** A new basket as it travels. It throws what is wrong with the form, except for the money. */
export const getRebalanceRequest = (basket: Basket) => {
  const { subType, symbol, coins, startPrices, rule, takeProfit, stopLoss, slippage, recommendValue } =
    basket;
  if (coins.length < 2) throw invalidForm($st('rebalance_few_coins'));
  if (!areSharesWhole(coins.map(({ percent }) => percent))) throw invalidForm($st('rebalance_not_whole'));
  if (!isRuleWhole(rule, coins.length)) throw invalidForm($st('rebalance_not_whole'));
  const problem = checkStopPercents({ takeProfit, stopLoss });
  if (problem) throw invalidForm(problem);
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
