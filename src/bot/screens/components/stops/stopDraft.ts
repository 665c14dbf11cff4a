import { GridFuturesTrend, GridStopType, type ProfitStop } from '@/base/trade/orderTypes';
import { numberFieldValue } from '@/bot/create/formNumbers';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { profitStops } from '@/bot/grid/stopKinds';
import { GridFuturesTPSLCloseOrderType, StopSellModel } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type StopSide = 'tp' | 'sl';
/**
 * What ends the bot:
 * - `price`: a price. Neutral grids are special: see `hasUpperAndLowerStop` and `isTradeCountStop`.
 * - `profit_amount`: a profit or loss.
 * - `profit_ratio`: the same in percent of the investment.
 */
export type StopKind = 'price' | ProfitStop;

interface StopLevel {
  /** Entered number, in the unit of the `StopKind`. Has no sign: see `StopDraft.isLoss`. */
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

interface SideAndTrend {
  side: StopSide;
  /** Trend of the bot. */
  trend: GridFuturesTrend;
}

export const isNeutral = ({ trend }: Pick<SideAndTrend, 'trend'>) => trend === GridFuturesTrend.no_trend;
/** A neutral grid has a stop-loss price on each side of its range. */
export const hasUpperAndLowerStop = (subject: SideAndTrend, kind: StopKind) =>
  subject.side === 'sl' && isNeutral(subject) && kind === GridStopType.price;
/** A neutral grid takes its profit after a number of trades. The server has no kind for that, so it is `price`, too. */
export const isTradeCountStop = (subject: SideAndTrend, kind: StopKind) =>
  subject.side === 'tp' && isNeutral(subject) && kind === GridStopType.price;

/** Profit at which the bot ends, negative for a loss. */
export const signedLevel = ({ level, isLoss }: StopDraft) =>
  new SafeDecimal(level.value).times(isLoss ? -1 : 1);

/** Level for the request, empty if the user has entered none. Percentages are sent as fractions: a loss of 10% is -0.1. */
const requestLevelOf = (draft: StopDraft): string => {
  const { kind, level } = draft;
  if (!level.value) return '';
  if (kind === GridStopType.price) return new SafeDecimal(level.value).toFixed();
  return signedLevel(draft).div(profitStops[kind].fieldFactor).toFixed();
};

/** '1' if the price has to rise to the stop, '-1' if it has to fall. Only matters for long and short grids. */
const directionOf = ({ side, trend }: SideAndTrend) => {
  const isLong = trend === GridFuturesTrend.long;
  const isReachedByRising = side === 'tp' ? isLong : !isLong;
  return isReachedByRising ? '1' : '-1';
};

/** Converts a draft into the result of the sheet. */
export const stopResult = (draft: StopDraft, subject: SideAndTrend): StopResult => {
  const { kind, level, isDelayed, delay, sellModel } = draft;
  const upperLevel = hasUpperAndLowerStop(subject, kind) ? draft.high : emptyLevel;
  const closesAtLimit = ({ closesAt }: StopLevel) =>
    kind === GridStopType.price && closesAt === GridFuturesTPSLCloseOrderType.limit;
  const limitPriceOf = (stop: StopLevel) =>
    closesAtLimit(stop) && stop.value && stop.limit ? numberFieldValue(stop.limit) : undefined;
  const requestLevel = requestLevelOf(draft);
  const hasLevel = requestLevel !== '' || upperLevel.value !== '';
  return {
    stop_type: [level, upperLevel].some(closesAtLimit) ? GridStopType.price_limit : kind,
    // Despite its name, this is the level of any kind of stop: it can also be a profit, a ratio or a number of trades.
    price: requestLevel,
    stopLossHigh: numberFieldValue(upperLevel.value),
    delay: isDelayed && hasLevel ? delay : '',
    direction: directionOf(subject),
    limitPrice: limitPriceOf(level),
    limitHighPrice: limitPriceOf(upperLevel),
    ...(subject.side === 'sl' ? { lossStopSellModel: sellModel } : { profitStopSellModel: sellModel }),
  };
};
