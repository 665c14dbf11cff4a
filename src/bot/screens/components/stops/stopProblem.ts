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
  /** The trigger price while the bot is waiting to start. */
  currentPrice: string;
  /** The bot is waiting for its trigger price. */
  isWaiting?: boolean;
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

/** Rejects profit stops that are already reached, or may be. */
const profitProblem = (
  kind: ProfitStop,
  draft: StopDraft,
  { side, profit }: StopSubject,
  canEndNow: boolean,
): string | undefined => {
  // The profit is 0 before the bot has started.
  const currentProfit = stopLevelFieldValue(
    kind,
    profitStops[kind].currentOf(profit ?? { amount: '0', ratio: '0' }),
  );
  if (currentProfit.isNaN()) return $st('error_code_FIGURE_UNKNOWN');
  if (canEndNow) return undefined;
  const isReached =
    side === 'tp'
      ? signedLevel(draft).lessThanOrEqualTo(currentProfit)
      : signedLevel(draft).greaterThanOrEqualTo(currentProfit);
  return isReached ? $st('running_stop_profit_reached') : undefined;
};

const delayProblem = ({ isDelayed, delay }: StopDraft, { delays }: StopSubject): string | undefined => {
  if (!isDelayed) return undefined;
  if (!isPositive(delay)) return $st('running_stop_delay_missing');
  if (delays && Number(delay) < delays.min) return $st('grid_set_spl_delay_value_error_1');
  return delays && Number(delay) > delays.max ? $st('grid_set_spl_delay_value_error_2') : undefined;
};

/** Rejects stop prices that would end the bot immediately. */
export const directionProblem = ({ level, high }: StopDraft, subject: StopSubject): string | undefined => {
  if (subject.isEitherSide) return undefined;
  const { trend, currentPrice, top, bottom, side } = subject;
  if (isNeutral(subject))
    return checkNoTrendTpslForRunningOrder({
      trend,
      // `currentPrice` of a waiting bot is its trigger price. A neutral grid starts within its range, so it's enough to check that
      // the stops are outside of the range.
      currentPrice: subject.isWaiting ? '' : currentPrice,
      top,
      bottom,
      stopLost: level.value,
      stopLostHigh: high.value,
    });
  const problem = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice,
    ...(side === 'tp' ? { takeProfit: level.value } : { stopLoss: level.value }),
  });
  // `problem` names the current price, but a waiting bot is checked at its trigger price.
  return problem && subject.isWaiting ? $st('running_ends_at_once') : problem;
};

/** Trend of a bot that loses money at this stop. Bots that can profit from both directions have no trend of their own. */
const lossTrend = ({ level }: StopDraft, { trend, isEitherSide, currentPrice }: StopSubject) => {
  if (!isEitherSide) return trend;
  return new SafeDecimal(level.value).greaterThan(currentPrice)
    ? GridFuturesTrend.short
    : GridFuturesTrend.long;
};

/** Returns true if the bot would be liquidated before it reaches its stop-loss. */
const isLiquidatedFirst = (draft: StopDraft, subject: StopSubject): boolean =>
  subject.side === 'sl' &&
  subject.liquidation !== undefined &&
  isLiquidatedBeforeStop(
    {
      loss_stop_type: draft.kind,
      trendForUI: lossTrend(draft, subject),
      stop_for_ui: Number(draft.level.value),
      stopHighForUI: Number(draft.high.value),
    },
    subject.liquidation,
  );

/**
 * Checks the take-profit or stop-loss that the user enters for a bot. Returns an error text, or undefined if the stop is valid or
 * empty. `canEndNow`: accepts a stop that would end the bot immediately, for forms that ask the user to confirm it.
 */
export const stopProblem = (
  draft: StopDraft,
  subject: StopSubject,
  { canEndNow = false } = {},
): string | undefined => {
  const { kind, level, high } = draft;
  const levels = hasUpperAndLowerStop(subject, kind) ? [level, high] : [level];
  if (!levels.some(({ value }) => value !== '')) return undefined;
  if (levels.some(({ value }) => value !== '' && !isPositive(value)))
    return $st('input_number_greater_than_0');
  const problemOfDelay = delayProblem(draft, subject);
  if (problemOfDelay) return problemOfDelay;
  if (kind !== GridStopType.price) return profitProblem(kind, draft, subject, canEndNow);
  // The remaining stops have a price as their level, except for the take-profit of a neutral grid: that is a number of trades.
  if (isTradeCountStop(subject, kind)) {
    if (Number.isNaN(subject.trades)) return $st('error_code_FIGURE_UNKNOWN');
    return Number.isInteger(Number(level.value)) && Number(level.value) > subject.trades
      ? undefined
      : $st('trade_no_trend_tp_price_error', { trx: `> ${subject.trades}` });
  }
  if (
    levels.some(
      ({ value, closesAt, limit }) =>
        value && closesAt === GridFuturesTPSLCloseOrderType.limit && !isPositive(limit),
    )
  )
    return $st('running_stop_limit_missing');
  // An empty current price skips the comparison with it, which finds stops that would end the bot immediately.
  const comparedSubject = canEndNow ? { ...subject, currentPrice: '' } : subject;
  const problemOfDirection = directionProblem(draft, comparedSubject);
  if (problemOfDirection !== undefined) return problemOfDirection;
  return isLiquidatedFirst(draft, subject) ? $st('running_liquidation_before_stop') : undefined;
};

/** Distance to the current or trigger price as a signed fraction. Undefined if one of the prices is missing. */
export const relativeDistanceTo = (price: string, { currentPrice }: StopSubject): string | undefined =>
  isPositive(price) && isPositive(currentPrice)
    ? new SafeDecimal(price).minus(currentPrice).div(currentPrice).toFixed()
    : undefined;
