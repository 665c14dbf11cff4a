// Simulates the rules by which portfolio bots rebalance.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { type Money, moneyToNumber } from '../../money';
import { parseRatio } from '../shares';

const readConditions = (text: unknown): JsonObject => {
  try {
    const value: unknown = JSON.parse(String(text));
    return isJsonObject(value) ? value : {};
  } catch {
    throw new RejectedRequestError(-3001, 'invalid rule');
  }
};

/**
 * Parses when to rebalance. The parameter is a ratio ("0.05"), seconds ("86400"), or JSON for momentum rules. Returns undefined
 * without automatic rebalancing.
 */
export const readRule = ({
  rebalance_enabled,
  rebalance_trigger_type: type,
  rebalance_param: param,
}: JsonObject) => {
  if (rebalance_enabled === false || !type) return undefined;
  // The parameter is the interval in seconds for "periodic", and the limit for "threshold": the maximum deviation of a coin's share
  // from its target. The other field isn't used.
  if (type !== 'momentum') return { type: String(type), interval: Number(param), limit: Number(param) };
  const { sub_type, interval, ror, percents, check_profit } = readConditions(param);
  return {
    type: String(sub_type),
    /** In seconds. */
    interval: Number(interval),
    /** Growth of the total value after which "momentum_threshold" rebalances. */
    limit: Number(ror) || 0,
    /** New weights of the coins, for the one with the highest price gain first. */
    percents: Array.isArray(percents) ? percents.map(parseRatio) : [],
    /** For "momentum_periodic": only rebalances if the total value has also grown by `limit`. */
    isForProfit: check_profit === true,
  };
};
export type Rule = NonNullable<ReturnType<typeof readRule>>;

/** Whether the rule is "periodic" or "momentum_periodic". */
export const isPeriodic = ({ type }: Rule) => type.endsWith('periodic');

export const checkRule = (rule: Rule | undefined) => {
  if (!rule) return;
  const isValid = isPeriodic(rule) ? rule.interval >= 60 : rule.limit > 0;
  if (!isValid) throw new RejectedRequestError(-3001, 'invalid rule');
};

interface Part {
  pair: Pair;
  held: Money;
  /** Target share of the total value. */
  share: Money;
}

/** Acts when the share of a coin differs from its target by `limit`, a fraction of the total value. */
export const watchDeviation = (desk: TradingDesk, parts: readonly Part[], limit: number, act: () => void) => {
  const cash = moneyToNumber(desk.botBalance(desk.pair.quote));
  const holdings = parts.map(({ held, share }) => ({
    held: moneyToNumber(held),
    share: moneyToNumber(share),
  }));
  const valueWithoutCoin = (index: number, prices: number[]) =>
    holdings.reduce((sum, { held }, i) => (i === index ? sum : sum + held * (prices[i] ?? 0)), cash);
  return desk.when(
    parts.map(({ pair }) => pair),
    // Lowest and highest prices of the coins within a time span.
    (lows, highs) =>
      holdings.some(({ held, share }, i) => {
        const [lowestValue, highestValue] = [held * (lows[i] ?? 0), held * (highs[i] ?? 0)];
        // A coin's share is highest with its own price at the top and all others at the bottom.
        const highestShare = highestValue / (highestValue + valueWithoutCoin(i, lows));
        const lowestShare = lowestValue / (lowestValue + valueWithoutCoin(i, highs));
        return highestShare - share >= limit || share - lowestShare >= limit;
      }),
    act,
  );
};
