import { fractionOf } from '@/bot/create/formNumbers';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { SmartRebalanceMode, SRMomentumSubtype } from '@/bot/terms';
import { parseJsonRecord, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { areSharesComplete, equalShares } from './shares';

/**
 * Rule by which a bot that holds several coins trades them to restore their shares. Values of other modes are kept, so that the
 * user can switch between them.
 */
export interface RebalanceRule {
  /**
   * "periodic" restores the shares after each `period`, "threshold" when a coin deviates too much from its share. "momentum" ranks
   * the coins by how much they have risen, and gives each rank a share. "none" never trades.
   */
  mode: 'none' | keyof typeof SmartRebalanceMode;
  /** Maximum deviation of a coin from its share, as a fraction. */
  threshold: string;
  /** Seconds. */
  period: string;
  /** Whether the mode "momentum" rebalances after `momentumPeriod`, or once the portfolio has reached the return `ror`. */
  momentum: keyof typeof SRMomentumSubtype;
  /** Seconds. */
  momentumPeriod: string;
  /** Required return since the last rebalancing, as a fraction. */
  ror: string;
  /** With `momentumPeriod`: only rebalances if the portfolio has also reached `ror`. */
  isForProfit: boolean;
  /** For "momentum": shares by rank in percent, the coin that rose most first. Empty until that mode is selected. */
  ranks: readonly string[];
}

const { periodic, threshold, momentum } = SmartRebalanceMode;
const { momentum_periodic, momentum_threshold } = SRMomentumSubtype;

/** Rebalancing is off. The other values are the defaults of the form. */
export const noRule: RebalanceRule = {
  mode: 'none',
  threshold: '0.01',
  period: '86400',
  momentum: momentum_periodic,
  momentumPeriod: '86400',
  ror: '0.05',
  isForProfit: false,
  ranks: [],
};

const momentumParam = (rule: RebalanceRule) => {
  // The server expects fractions, despite the name.
  const percents = rule.ranks.map(fractionOf);
  if (rule.momentum === momentum_threshold) return { sub_type: rule.momentum, percents, ror: rule.ror };
  return {
    sub_type: rule.momentum,
    interval: rule.momentumPeriod,
    percents,
    check_profit: rule.isForProfit,
    ...(rule.isForProfit && { ror: rule.ror }),
  };
};

/** Request fields of a rule, for new and running bots. */
export const ruleRequest = (rule: RebalanceRule) => {
  if (rule.mode === 'none') return { rebalance_enabled: false };
  const params = {
    [periodic]: rule.period,
    [threshold]: rule.threshold,
    [momentum]: JSON.stringify(momentumParam(rule)),
  };
  return {
    rebalance_enabled: true,
    rebalance_trigger_type: rule.mode,
    rebalance_param: params[rule.mode],
  };
};

/** Resets the shares by rank to equal ones if their number differs from that of the coins. */
export const withRanksFor = (rule: RebalanceRule, coins: number): RebalanceRule =>
  rule.mode === momentum && rule.ranks.length !== coins ? { ...rule, ranks: equalShares(coins) } : rule;

/** Whether the shares by rank are complete and add up to 100%. */
export const isRuleComplete = ({ mode, ranks }: RebalanceRule, coins: number): boolean =>
  mode !== momentum || (ranks.length === coins && areSharesComplete(ranks));

/** Whether the bot regularly returns to the shares in its settings, so that these are also its current shares. */
export const restoresShares = ({ mode }: Pick<RebalanceRule, 'mode'>): boolean =>
  mode === threshold || mode === periodic;

/**
 * Whether the bot divides its investment by the shares in its settings, even if it doesn't restore them later. Momentum rules
 * divide it by the latest ranking of the coins instead.
 */
export const usesSavedShares = ({
  rebalanceTriggerType,
}: Pick<SmartRebalanceOrder, 'rebalanceTriggerType'>): boolean => rebalanceTriggerType !== momentum;

const readMomentum = (param: string): Partial<RebalanceRule> => {
  const { sub_type, interval, ror, check_profit, percents } = parseJsonRecord(param);
  return {
    momentum: sub_type === momentum_threshold ? momentum_threshold : momentum_periodic,
    momentumPeriod: toOptionalText(interval) ?? noRule.momentumPeriod,
    ror: toOptionalText(ror) ?? noRule.ror,
    isForProfit: check_profit === true,
    ranks: Array.isArray(percents)
      ? percents.map((share) => new SafeDecimal(toOptionalText(share) ?? '').times(100).toFixed())
      : [],
  };
};

/** Converts the rule of a bot for a form. */
export const ruleOf = (
  bot: Pick<SmartRebalanceOrder, 'rebalanceEnabled' | 'rebalanceTriggerType' | 'rebalanceParam'>,
): RebalanceRule => {
  const { rebalanceEnabled, rebalanceTriggerType: type, rebalanceParam: param = '' } = bot;
  if (!rebalanceEnabled) return noRule;
  if (type === periodic) return { ...noRule, mode: type, period: param };
  if (type === threshold) return { ...noRule, mode: type, threshold: param };
  return type === momentum ? { ...noRule, mode: type, ...readMomentum(param) } : noRule;
};
