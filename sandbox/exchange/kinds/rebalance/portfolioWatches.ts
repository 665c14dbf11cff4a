// Watches when simulated portfolio bots rebalance or end.

import { hour, second } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { watchProfitStops } from '../shares';
import type { Portfolio } from './portfolio';
import { isPeriodic, readRule, type Rule, watchDeviation } from './rebalanceRules';

/**
 * Watches the user's stops and the rebalancing rule in the settings. `rebalance` returns whether anything was traded. Call `restart`
 * after each change of the settings or the portfolio.
 */
export const createPortfolioWatches = (
  desk: TradingDesk,
  settings: JsonObject,
  portfolio: Portfolio,
  rebalance: (type: string) => boolean,
) => {
  let watches: (() => void)[] = [];
  const stop = () => {
    for (const cancel of watches) cancel();
    watches = [];
  };
  const restart = () => {
    stop();
    const { stop_profit_percent, stop_loss_percent } = settings;
    watches.push(watchProfitStops(desk, stop_profit_percent, stop_loss_percent));
    const rule = readRule(settings);
    if (rule) watches.push(watchRule(rule));
  };
  const watchRule = (rule: Rule) => {
    const act = () => applyRule(rule);
    if (isPeriodic(rule)) return desk.at(desk.now() + rule.interval * second, act);
    if (rule.type === 'threshold') return watchDeviation(desk, portfolio.targets(), rule.limit, act);
    // "momentum_threshold": once the total value has grown by the limit.
    return desk.whenTotalValue('above', () => portfolio.valueAfterGrowth(rule.limit), act);
  };
  /** Called at the rule's time, or when the prices have reached its limit. */
  const applyRule = (rule: Rule) => {
    const isDue = !rule.isForProfit || desk.totalValue() >= portfolio.valueAfterGrowth(rule.limit);
    if (isDue && rule.percents) portfolio.setWeightsByGain(rule.percents);
    const hasTraded = isDue && rebalance(rule.type);
    if (hasTraded || isPeriodic(rule)) restart();
    // Nothing could be traded: waits for an hour, as the same prices would trigger the rule again immediately.
    else watches.push(desk.at(desk.now() + hour, restart));
    if (hasTraded) desk.changed();
  };
  return { restart };
};
