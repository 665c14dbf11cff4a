import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, type ProfitStop } from '@/base/trade/orderTypes';
import { typedNumber } from '@/bot/create/typed';
import type { NeutralGrid } from '@/bot/futuresGrid/neutralGain';
import { isLiquidatedBeforeStop, type LiquidationPrices } from '@/bot/futuresGrid/shownLiquidation';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import {
  checkNoTrendTpslForRunningOrder,
  checkTakeProfitAndStopLostForRunningOrder,
} from '@/bot/grid/priceChecks';
import { profitStops, typedLevel } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import { GridFuturesTPSLCloseOrderType, StopSellModel } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type StopSide = 'tp' | 'sl';
/** What a stop is measured in. At which price it then closes the position is another choice. */
export type StopKind = 'price' | ProfitStop;

interface StopLevel {
  value: string;
  closesAt: 'market' | 'limit';
  limit: string;
}

/** A take-profit or stop-loss while it is being typed. Prices are shown ones. */
export interface StopDraft {
  kind: StopKind;
  level: StopLevel;
  /** The upper stop-loss of a neutral grid. */
  high: StopLevel;
  /** Profits are typed without a sign. */
  isLoss: boolean;
  isDelayed: boolean;
  /** Seconds. */
  delay: string;
  /** Nothing where a stop that is set keeps what was chosen for it. */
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

/** What the stop belongs to, as it is shown. */
export interface StopSubject {
  side: StopSide;
  trend: GridFuturesTrend;
  top: string;
  bottom: string;
  /** Where the bot begins, while it waits for that. */
  currentPrice: string;
  isWaiting?: boolean;
  /** Nothing before it is known. */
  liquidation?: LiquidationPrices;
  /** It can gain on either side of the price: no price is a wrong one. */
  isEitherSide?: boolean;
  /** How many seconds it can wait; any where that isn't said. */
  delays?: { least: number; most: number };
  /** How often a neutral grid has traded: its take-profit counts trades. */
  trades: number;
  /** By what its trades earn, while that can be told. */
  neutral?: NeutralGrid;
  /** What the bot has gained so far, and what that is of its investment: NaN while nobody knows, nothing before it has begun. */
  profit?: { amount: string; ratio: string };
}

/** What a valued record has gained, as a stop is compared with it. */
export const profitOf = (
  gained: { totalProfit: number; totalProfitPercent: number } | undefined,
): StopSubject['profit'] => ({
  amount: new SafeDecimal(gained?.totalProfit ?? Number.NaN).toFixed(),
  ratio: new SafeDecimal(gained?.totalProfitPercent ?? Number.NaN).div(100).toFixed(),
});

const isNeutral = ({ trend }: Pick<StopSubject, 'trend'>) => trend === GridFuturesTrend.no_trend;
export const hasTwoPrices = (subject: Pick<StopSubject, 'side' | 'trend'>, kind: StopKind) =>
  subject.side === 'sl' && isNeutral(subject) && kind === GridStopType.price;
export const countsTrades = (subject: Pick<StopSubject, 'side' | 'trend'>, kind: StopKind) =>
  subject.side === 'tp' && isNeutral(subject) && kind === GridStopType.price;

const { limit: atLimit } = GridFuturesTPSLCloseOrderType;

const signed = ({ level, isLoss }: StopDraft) => new SafeDecimal(level.value).times(isLoss ? -1 : 1);

/** Why a stop by profit would end the bot at once, or could. */
const profitProblem = (
  kind: ProfitStop,
  draft: StopDraft,
  { side, profit }: StopSubject,
): string | undefined => {
  // Before it has begun, it has gained nothing.
  const now = typedLevel(kind, profitStops[kind].gained(profit ?? { amount: '0', ratio: '0' }));
  if (now.isNaN()) return $st('error_code_FIGURE_UNKNOWN');
  const isReached =
    side === 'tp' ? signed(draft).lessThanOrEqualTo(now) : signed(draft).greaterThanOrEqualTo(now);
  return isReached ? $st('running_stop_profit_reached') : undefined;
};

const delayProblem = ({ isDelayed, delay }: StopDraft, { delays }: StopSubject): string | undefined => {
  if (!isDelayed) return undefined;
  if (!isPositive(delay)) return $st('running_stop_delay_missing');
  if (delays && Number(delay) < delays.least) return $st('grid_set_spl_delay_value_error_1');
  return delays && Number(delay) > delays.most ? $st('grid_set_spl_delay_value_error_2') : undefined;
};

/** Whether a price lies where the bot would end at once. */
const wrongSide = ({ level, high }: StopDraft, subject: StopSubject): string | undefined => {
  if (subject.isEitherSide) return undefined;
  const { trend, currentPrice, top, bottom, side } = subject;
  if (isNeutral(subject))
    return checkNoTrendTpslForRunningOrder({
      trend,
      currentPrice,
      top,
      bottom,
      stopLost: level.value,
      stopLostHigh: high.value,
    });
  const wrong = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice,
    ...(side === 'tp' ? { takeProfit: level.value } : { stopLoss: level.value }),
  });
  return wrong && subject.isWaiting ? $st('running_ends_at_once') : wrong;
};

/** Where a stop of a bot that can gain either way lies tells which way the price would have to go. */
const lossTrend = ({ level }: StopDraft, { trend, isEitherSide, currentPrice }: StopSubject) => {
  if (!isEitherSide) return trend;
  return new SafeDecimal(level.value).greaterThan(currentPrice)
    ? GridFuturesTrend.short
    : GridFuturesTrend.long;
};

/** Whether the bot would be liquidated on the way to a stop-loss, which then saves nothing. */
const isTooLate = (draft: StopDraft, subject: StopSubject): boolean =>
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

/** What is wrong with the stop; nothing where it can be set, and while nothing is typed. */
export const stopProblem = (draft: StopDraft, subject: StopSubject): string | undefined => {
  const { kind, level, high } = draft;
  const levels = hasTwoPrices(subject, kind) ? [level, high] : [level];
  if (!levels.some(({ value }) => value !== '')) return undefined;
  if (levels.some(({ value }) => value !== '' && !isPositive(value)))
    return $st('input_number_greater_than_0');
  const wrongDelay = delayProblem(draft, subject);
  if (wrongDelay) return wrongDelay;
  if (kind !== GridStopType.price) return profitProblem(kind, draft, subject);
  if (countsTrades(subject, kind))
    return Number.isInteger(Number(level.value)) && Number(level.value) > subject.trades
      ? undefined
      : $st('trade_no_trend_tp_price_error', { trx: `> ${subject.trades}` });
  if (levels.some(({ value, closesAt, limit }) => value && closesAt === atLimit && !isPositive(limit)))
    return $st('running_stop_limit_missing');
  return (
    wrongSide(draft, subject) ??
    (isTooLate(draft, subject) ? $st('running_liquidation_before_stop') : undefined)
  );
};

/** How far a price is from where the bot stands, or begins; nothing while either isn't known. */
export const distanceTo = (price: string, { currentPrice }: StopSubject): string | undefined =>
  isPositive(price) && isPositive(currentPrice)
    ? new SafeDecimal(price).minus(currentPrice).div(currentPrice).toFixed()
    : undefined;

/** The typed stop as it is handed on. */
export const stopResult = (
  draft: StopDraft,
  { side, trend }: Pick<StopSubject, 'side' | 'trend'>,
): StopResult => {
  const { kind, level, isDelayed, delay, sellModel } = draft;
  const isPrice = kind === GridStopType.price;
  const isPair = hasTwoPrices({ side, trend }, kind);
  const high = isPair ? draft.high : emptyLevel;
  const amount = isPrice ? new SafeDecimal(level.value) : signed(draft);
  const price = level.value ? amount.div(isPrice ? 1 : profitStops[kind].one).toFixed() : '';
  const closesAtLimit = ({ closesAt }: StopLevel) => isPrice && closesAt === atLimit;
  const limitOf = (stop: StopLevel) =>
    closesAtLimit(stop) && stop.value && stop.limit ? typedNumber(stop.limit) : undefined;
  const isSet = price !== '' || high.value !== '';
  const isLong = trend === GridFuturesTrend.long;
  return {
    stop_type: [level, high].some(closesAtLimit) ? GridStopType.price_limit : kind,
    price,
    stopLossHigh: typedNumber(high.value),
    delay: isDelayed && isSet ? delay : '',
    direction: isLong === (side === 'tp') ? '1' : '-1',
    limitPrice: limitOf(level),
    limitHighPrice: limitOf(high),
    ...(side === 'sl' ? { lossStopSellModel: sellModel } : { profitStopSellModel: sellModel }),
  };
};
