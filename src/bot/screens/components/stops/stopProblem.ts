import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, type ProfitStop } from '@/base/trade/orderTypes';
import { isLiquidatedBeforeStop, type LiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import type { NeutralGrid } from '@/bot/futuresGrid/neutralGridProfit';
import { checkNoTrendTpslForRunningOrder } from '@/bot/grid/neutralStopChecks';
import { profitStops, stopLevelFieldValue } from '@/bot/grid/stopKinds';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridFuturesTPSLCloseOrderType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  hasUpperAndLowerStop,
  isNeutral,
  isTradeCountStop,
  signedLevel,
  type StopDraft,
  type StopSide,
} from './stopDraft';

/** State of the bot to validate a stop against, in displayed prices. */
export interface StopSubject {
  side: StopSide;
  trend: GridFuturesTrend;
  top: string;
  bottom: string;
  /** The bot is waiting for its trigger price. */
  isWaiting?: boolean;
  /** Price with which stops are compared: the latest one, or the trigger price while the bot is waiting for it. */
  currentPrice: string;
  /** Undefined while loading. */
  liquidation?: LiquidationPrices;
  /** The stop is for a whole hedge, which can profit from both directions: any stop price is valid. */
  isEitherSide?: boolean;
  /** Allowed delay in seconds. Undefined if there is no limit. */
  delays?: { min: number; max: number };
  /** Trades so far: the take-profit of a neutral grid is a number of trades. `NaN` if unknown. */
  trades: number;
  /** Data to calculate the profit of a neutral grid. Undefined if unavailable. */
  neutral?: NeutralGrid;
  /** Profit so far, and its ratio to the investment: `NaN` if unknown, undefined before the bot has started. */
  profit?: { amount: string; ratio: string };
  /** The bot, to calculate its profit at the stop. Undefined while the form of a new bot is incomplete. */
  bot?: ExchangeOrder;
}

/** Converts the profit of a bot record for the comparison with a stop. `NaN` without a record. */
export const toStopProfit = (
  profitRecord: { totalProfit: number; totalProfitPercent: number } | undefined,
): StopSubject['profit'] => ({
  amount: new SafeDecimal(profitRecord?.totalProfit ?? Number.NaN).toFixed(),
  ratio: new SafeDecimal(profitRecord?.totalProfitPercent ?? Number.NaN).div(100).toFixed(),
});

interface CheckOptions {
  /** Accepts a stop that would end the bot immediately, for forms that ask the user to confirm it. */
  canEndNow?: boolean;
}

const delayProblem = ({ isDelayed, delay }: StopDraft, { delays }: StopSubject): string | undefined => {
  if (!isDelayed) return undefined;
  if (!isPositive(delay)) return $st('running_stop_delay_missing');
  if (delays && Number(delay) < delays.min) return $st('grid_set_spl_delay_value_error_1');
  return delays && Number(delay) > delays.max ? $st('grid_set_spl_delay_value_error_2') : undefined;
};

/** Checks a stop at a profit or loss. It ends the bot immediately if the current profit has reached it. */
const profitStopProblem = (
  kind: ProfitStop,
  draft: StopDraft,
  { side, profit }: StopSubject,
  { canEndNow }: CheckOptions,
): string | undefined => {
  // The profit is 0 before the bot has started.
  const currentProfit = stopLevelFieldValue(
    kind,
    profitStops[kind].currentOf(profit ?? { amount: '0', ratio: '0' }),
  );
  if (currentProfit.isNaN()) return $st('error_code_FIGURE_UNKNOWN');
  const stopProfit = signedLevel(draft);
  const isReached =
    side === 'tp'
      ? currentProfit.greaterThanOrEqualTo(stopProfit)
      : currentProfit.lessThanOrEqualTo(stopProfit);
  return isReached && !canEndNow ? $st('running_stop_profit_reached') : undefined;
};

/** Checks a number of trades after which the bot ends. It must be a whole number above that of the trades so far. */
const tradeCountProblem = (entered: string, tradesSoFar: number): string | undefined => {
  if (Number.isNaN(tradesSoFar)) return $st('error_code_FIGURE_UNKNOWN');
  const isValid = Number.isInteger(Number(entered)) && Number(entered) > tradesSoFar;
  return isValid ? undefined : $st('trade_no_trend_tp_price_error', { trx: `> ${tradesSoFar}` });
};

/** Checks the two stop-loss prices of a neutral grid: they must be outside of its range, with the current price between them. */
const neutralStopProblem = (
  { level, high }: StopDraft,
  { trend, currentPrice, isWaiting, top, bottom }: StopSubject,
  { canEndNow }: CheckOptions,
): string | undefined => {
  // A waiting neutral grid starts within its range, so the stops are on the right sides of its trigger price, too.
  const isPriceIgnored = isWaiting || canEndNow;
  return checkNoTrendTpslForRunningOrder({
    trend,
    currentPrice: isPriceIgnored ? undefined : currentPrice,
    top,
    bottom,
    stopLost: level.value,
    stopLostHigh: high.value,
  });
};

/** Checks that a stop price is on the right side of the current price. On the wrong one, it would end the bot immediately. */
export const directionProblem = (
  draft: StopDraft,
  subject: StopSubject,
  { canEndNow }: CheckOptions = {},
): string | undefined => {
  const { trend, currentPrice, side, isEitherSide, isWaiting } = subject;
  if (isEitherSide) return undefined;
  if (isNeutral(subject)) return neutralStopProblem(draft, subject, { canEndNow });
  if (canEndNow) return undefined;
  const stopPrice = draft.level.value;
  const problem = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice,
    ...(side === 'tp' ? { takeProfit: stopPrice } : { stopLoss: stopPrice }),
  });
  // `problem` names the current price, but a waiting bot is checked at its trigger price.
  return problem && isWaiting ? $st('running_ends_at_once') : problem;
};

/** Returns true if the bot would be liquidated before the price reaches its stop-loss. */
const isLiquidatedFirst = ({ level, high }: StopDraft, subject: StopSubject): boolean => {
  const { side, trend, isEitherSide, currentPrice, liquidation } = subject;
  if (side !== 'sl' || !liquidation) return false;
  // A hedge consists of a long and a short grid. If the price rises to the stop, the short one loses money, otherwise the long one.
  const isAbovePrice = new SafeDecimal(level.value).greaterThan(currentPrice);
  const losingTrend = isAbovePrice ? GridFuturesTrend.short : GridFuturesTrend.long;
  return isLiquidatedBeforeStop(
    {
      loss_stop_type: GridStopType.price,
      trendForUI: isEitherSide ? losingTrend : trend,
      stop_for_ui: Number(level.value),
      stopHighForUI: Number(high.value),
    },
    liquidation,
  );
};

/**
 * Checks the take-profit or stop-loss that the user enters for a bot. Returns an error text, or undefined if the stop is valid or
 * empty.
 */
export const stopProblem = (
  draft: StopDraft,
  subject: StopSubject,
  options: CheckOptions = {},
): string | undefined => {
  const { kind, level, high } = draft;
  const levels = hasUpperAndLowerStop(subject, kind) ? [level, high] : [level];
  const enteredLevels = levels.filter(({ value }) => value !== '');
  if (!enteredLevels.length) return undefined;
  if (!enteredLevels.every(({ value }) => isPositive(value))) return $st('input_number_greater_than_0');
  const problemOfDelay = delayProblem(draft, subject);
  if (problemOfDelay) return problemOfDelay;
  if (kind !== GridStopType.price) return profitStopProblem(kind, draft, subject, options);
  if (isTradeCountStop(subject, kind)) return tradeCountProblem(level.value, subject.trades);
  // All other stops are prices.
  const isLimitMissing = enteredLevels.some(
    ({ closesAt, limit }) => closesAt === GridFuturesTPSLCloseOrderType.limit && !isPositive(limit),
  );
  if (isLimitMissing) return $st('running_stop_limit_missing');
  const problemOfDirection = directionProblem(draft, subject, options);
  if (problemOfDirection !== undefined) return problemOfDirection;
  return isLiquidatedFirst(draft, subject) ? $st('running_liquidation_before_stop') : undefined;
};

/** Distance to the current or trigger price as a signed fraction. Undefined if one of the prices is missing. */
export const relativeDistanceTo = (price: string, { currentPrice }: StopSubject): string | undefined =>
  isPositive(price) && isPositive(currentPrice)
    ? new SafeDecimal(price).minus(currentPrice).div(currentPrice).toFixed()
    : undefined;
