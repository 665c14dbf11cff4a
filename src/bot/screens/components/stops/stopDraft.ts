import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, type ProfitStop } from '@/base/trade/orderTypes';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isLiquidatedBeforeStop, type LiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import type { NeutralGrid } from '@/bot/futuresGrid/neutralGridProfit';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import {
  checkNoTrendTpslForRunningOrder,
  checkTakeProfitAndStopLostForRunningOrder,
} from '@/bot/grid/priceChecks';
import { profitStops, stopLevelFieldValue } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridFuturesTPSLCloseOrderType, StopSellModel } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type StopSide = 'tp' | 'sl';
/** Unit of a stop. How the position is closed is a separate setting. */
export type StopKind = 'price' | ProfitStop;

interface StopLevel {
  /**
   * Entered number without a sign. Its meaning depends on `StopDraft.kind`:
   * - `price`: a price, or for the take-profit of a neutral grid a number of trades.
   * - `profit_amount`: a profit or loss, see `StopDraft.isLoss`.
   * - `profit_ratio`: the same in percent of the investment.
   */
  value: string;
  closesAt: 'market' | 'limit';
  /** Limit price of the closing order. */
  limit: string;
  /** The user has entered the limit price. Until then, it follows the trigger price. */
  isLimitEntered?: boolean;
}

/** A take-profit or stop-loss that is being edited. Prices are displayed ones. */
export interface StopDraft {
  kind: StopKind;
  level: StopLevel;
  /** Upper stop-loss of a neutral grid. */
  high: StopLevel;
  /** `level` is a loss instead of a profit. Not used for prices. */
  isLoss: boolean;
  isDelayed: boolean;
  /** Seconds. */
  delay: string;
  /** Coin that is paid out after the stop. Undefined keeps the current setting. */
  sellModel?: StopSellModel;
}

export const emptyLevel: StopLevel = { value: '', closesAt: 'market', limit: '' };

export const emptyDraft = (side: StopSide): StopDraft => ({
  kind: GridStopType.price,
  level: emptyLevel,
  high: emptyLevel,
  isLoss: side === 'sl',
  isDelayed: false,
  delay: '',
  sellModel: StopSellModel.TO_QUOTE,
});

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

const isNeutral = ({ trend }: Pick<StopSubject, 'trend'>) => trend === GridFuturesTrend.no_trend;
// A neutral grid has two stop-loss prices. Its take-profit "price" is a number of trades.
export const hasUpperAndLowerStop = (subject: Pick<StopSubject, 'side' | 'trend'>, kind: StopKind) =>
  subject.side === 'sl' && isNeutral(subject) && kind === GridStopType.price;
export const isTradeCountStop = (subject: Pick<StopSubject, 'side' | 'trend'>, kind: StopKind) =>
  subject.side === 'tp' && isNeutral(subject) && kind === GridStopType.price;

const { limit: limitOrder } = GridFuturesTPSLCloseOrderType;

/** Profit at which the bot ends, negative for a loss. */
const signedLevel = ({ level, isLoss }: StopDraft) => new SafeDecimal(level.value).times(isLoss ? -1 : 1);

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
      // Neutral grids start within their range, outside of which their stops are.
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
 * Returns an error text, or undefined if the stop is valid or empty. `canEndNow`: accepts a stop that would end the bot
 * immediately.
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
  if (isTradeCountStop(subject, kind)) {
    if (Number.isNaN(subject.trades)) return $st('error_code_FIGURE_UNKNOWN');
    return Number.isInteger(Number(level.value)) && Number(level.value) > subject.trades
      ? undefined
      : $st('trade_no_trend_tp_price_error', { trx: `> ${subject.trades}` });
  }
  if (levels.some(({ value, closesAt, limit }) => value && closesAt === limitOrder && !isPositive(limit)))
    return $st('running_stop_limit_missing');
  // Without a current price, only the range of a neutral grid is compared.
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

/** Converts a draft into the values for the request. */
export const stopResult = (
  draft: StopDraft,
  { side, trend }: Pick<StopSubject, 'side' | 'trend'>,
): StopResult => {
  const { kind, level, isDelayed, delay, sellModel } = draft;
  const isPrice = kind === GridStopType.price;
  const hasTwoLevels = hasUpperAndLowerStop({ side, trend }, kind);
  const high = hasTwoLevels ? draft.high : emptyLevel;
  const signedValue = isPrice ? new SafeDecimal(level.value) : signedLevel(draft);
  // For profit stops, the field `price` contains an amount or a fraction. The user enters fractions as percentages.
  const fieldFactor = isPrice ? 1 : profitStops[kind].fieldFactor;
  const price = level.value ? signedValue.div(fieldFactor).toFixed() : '';
  const closesAtLimit = ({ closesAt }: StopLevel) => isPrice && closesAt === limitOrder;
  const limitPriceOf = (stop: StopLevel) =>
    closesAtLimit(stop) && stop.value && stop.limit ? numberFieldValue(stop.limit) : undefined;
  const hasLevel = price !== '' || high.value !== '';
  const isLong = trend === GridFuturesTrend.long;
  return {
    stop_type: [level, high].some(closesAtLimit) ? GridStopType.price_limit : kind,
    price,
    stopLossHigh: numberFieldValue(high.value),
    delay: isDelayed && hasLevel ? delay : '',
    // '1' if the price has to rise to reach the stop, '-1' if it has to fall. Replaced for stops of a whole hedge, and without
    // meaning for neutral grids, which have a stop on each side.
    direction: isLong === (side === 'tp') ? '1' : '-1',
    limitPrice: limitPriceOf(level),
    limitHighPrice: limitPriceOf(high),
    ...(side === 'sl' ? { lossStopSellModel: sellModel } : { profitStopSellModel: sellModel }),
  };
};
