import { GridFuturesTrend, GridStopType, type ProfitStop } from '@/base/trade/orderTypes';
import { numberFieldValue } from '@/bot/create/formNumbers';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { profitStops } from '@/bot/grid/stopKinds';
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

interface SideAndTrend {
  side: StopSide;
  /** Trend of the bot. */
  trend: GridFuturesTrend;
}

export const isNeutral = ({ trend }: Pick<SideAndTrend, 'trend'>) => trend === GridFuturesTrend.no_trend;
// A neutral grid has two stop-loss prices. Its take-profit "price" is a number of trades.
export const hasUpperAndLowerStop = (subject: SideAndTrend, kind: StopKind) =>
  subject.side === 'sl' && isNeutral(subject) && kind === GridStopType.price;
export const isTradeCountStop = (subject: SideAndTrend, kind: StopKind) =>
  subject.side === 'tp' && isNeutral(subject) && kind === GridStopType.price;

/** Profit at which the bot ends, negative for a loss. */
export const signedLevel = ({ level, isLoss }: StopDraft) =>
  new SafeDecimal(level.value).times(isLoss ? -1 : 1);

/** Converts a draft into the result of the sheet. Its field `price` contains the level of all kinds of stops, despite the name. */
export const stopResult = (draft: StopDraft, { side, trend }: SideAndTrend): StopResult => {
  const { kind, level, isDelayed, delay, sellModel } = draft;
  const isPrice = kind === GridStopType.price;
  const hasTwoLevels = hasUpperAndLowerStop({ side, trend }, kind);
  const high = hasTwoLevels ? draft.high : emptyLevel;
  const signedValue = isPrice ? new SafeDecimal(level.value) : signedLevel(draft);
  // The user enters fractions as percentages, so these are divided by 100.
  const fieldFactor = isPrice ? 1 : profitStops[kind].fieldFactor;
  const convertedLevel = level.value ? signedValue.div(fieldFactor).toFixed() : '';
  const closesAtLimit = ({ closesAt }: StopLevel) =>
    isPrice && closesAt === GridFuturesTPSLCloseOrderType.limit;
  const limitPriceOf = (stop: StopLevel) =>
    closesAtLimit(stop) && stop.value && stop.limit ? numberFieldValue(stop.limit) : undefined;
  const hasLevel = convertedLevel !== '' || high.value !== '';
  const isLong = trend === GridFuturesTrend.long;
  return {
    stop_type: [level, high].some(closesAtLimit) ? GridStopType.price_limit : kind,
    price: convertedLevel,
    stopLossHigh: numberFieldValue(high.value),
    delay: isDelayed && hasLevel ? delay : '',
    // '1' if the price has to rise to the stop: the take-profit of a long grid, or the stop-loss of a short one. Otherwise '-1'.
    // Neutral grids have a stop on each side, so this value means nothing for them. For a hedge of a long and a short grid, it
    // is set when the stop is sent.
    direction: isLong === (side === 'tp') ? '1' : '-1',
    limitPrice: limitPriceOf(level),
    limitHighPrice: limitPriceOf(high),
    ...(side === 'sl' ? { lossStopSellModel: sellModel } : { profitStopSellModel: sellModel }),
  };
};
