import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { gridOf as recordOf } from '@/bot/card/faces/spotGrids';
import { botData } from '@/bot/card/life';
import { movingOf } from '@/bot/change/adjust/trailing';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { typedBefore } from '@/bot/create/seed';
import { fractionOf, typedNumber } from '@/bot/create/typed';
import { isOnChain } from '@/bot/grid/isOnChain';
import { isProfitStop } from '@/bot/grid/stopKinds';
import { takenOver } from '@/bot/grid/takenOver';
import type { BotType } from '@/bot/kinds/kinds';
import type { LoanGridForm } from '@/bot/loanGrid/request';
import { moneyDecimals } from '@/bot/orderSize/limits';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import type { Stop } from '@/bot/screens/create/pieces/StopField';
import { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { textOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { kinds } from './kind';

/** What the user has typed and chosen for a spot grid, as it stands in the fields. */
export interface GridDraft {
  /** A range of the user's own, instead of a proposed one. */
  isOwn: boolean;
  /** Of the proposal: how many days it looks back on. The first one where none is chosen. */
  period?: string;
  /** As long as nothing has been typed into it, the proposed one stands there. */
  range?: TypedRange;
  gridType: string;
  trend: GridFuturesTrend;
  investsBase: boolean;
  leverage?: number;
  /** What each order trades, in the base coin, while both coins are used. */
  invest: string;
  useAllCoins: boolean;
  /** In percent. */
  openingLimit: string;
  /** A part of the price. */
  slippage: string;
  trigger: string;
  takeProfit: Stop;
  stopLoss: Stop;
  /** How the range goes along with the price, as that of the bot did with which the form began. */
  moving?: Pick<
    ChosenGrid,
    'movingIndicatorType' | 'movingIndicatorInterval' | 'movingIndicatorParam' | 'movingTrailingUpParam'
  >;
  /** It is to stay all the same. */
  isStill?: boolean;
}

/** How the forms of spot grids differ. */
interface Variant {
  proposals: 'pair' | 'moon' | undefined;
  isShort: boolean;
  /** What it is for the servers once it bets on falling prices, where that is another kind. */
  typeOfShort: BotType | undefined;
}

const own: Variant = { proposals: undefined, isShort: false, typeOfShort: undefined };
const proposed: Variant = { ...own, proposals: 'pair' };
const moon: Variant = { ...own, proposals: 'moon' };
const variants: Partial<Record<string, Variant>> = {
  grid_v5: proposed,
  btcUsdt: moon,
  ethUsdt: moon,
  ethBtc: moon,
  ig: own,
  gridShort: { ...proposed, isShort: true },
  gridLoan: own,
  gridLeverage: { ...own, typeOfShort: 'gridLeverageShort' },
} satisfies Record<(typeof kinds)[number]['key'], Variant>;
export const variantOf = ({ key }: Pick<BotKind, 'key'>): Variant => variants[key] ?? own;

export const noStop: Stop = { level: '', delay: '0' };
/** How a bot was to end, with all that its user chose for it. */
export const stopOf = (
  order: ExchangeOrder,
  side: 'profit' | 'loss',
  level: number,
  wanted: GridStopType = GridStopType.price,
): Stop => {
  const data = botData(order);
  // A share of the profit is no price.
  if (!level || (data[`${side}_stop_type`] || GridStopType.price) !== wanted) return noStop;
  return {
    level: typedNumber(level),
    delay: typedNumber(data[`${side}_stop_delay`]) || '0',
    closeModel: textOf(data[`close_sell_model_${side}_stop`]) || undefined,
  };
};

/** The same for grids that can also end by their profit: such a stop is taken over, too. */
const anyStopOf = (order: ExchangeOrder, side: 'profit' | 'loss', level: number): Stop => {
  const grid = order.exchangeGridV5Order;
  const set = grid?.[`${side}_stop_type`];
  if (!grid || !level || !isProfitStop(set)) return stopOf(order, side, level);
  const taken = takenOver(order, { kind: set, level }, grid.totalCost);
  if (!taken.level) return noStop;
  // A loss has its sign.
  return {
    ...stopOf(order, side, level, set),
    level: new SafeDecimal(taken.level).toFixed(),
    kind: taken.kind,
  };
};

/** Servers take all of it or nothing. */
const movingOption = (order: ExchangeOrder): GridDraft['moving'] => {
  const { movingIndicatorType, movingIndicatorInterval, movingIndicatorParam, movingTrailingUpParam } =
    movingOf(order) ?? {};
  return movingIndicatorType && movingIndicatorInterval && movingIndicatorParam && movingTrailingUpParam
    ? { movingIndicatorType, movingIndicatorInterval, movingIndicatorParam, movingTrailingUpParam }
    : undefined;
};

const empty = (kind: BotKind): GridDraft => {
  const { proposals, isShort } = variantOf(kind);
  return {
    isOwn: !proposals,
    gridType: 'arithmetic',
    trend: isShort ? GridFuturesTrend.short : GridFuturesTrend.long,
    // Loans are there for people who want to keep their coins.
    investsBase: isShort || formTermsOf(kind.type).borrows === 'loan',
    invest: '',
    useAllCoins: false,
    openingLimit: '',
    slippage: '',
    trigger: '',
    takeProfit: noStop,
    stopLoss: noStop,
  };
};

/** A new form, which begins with the settings of a bot that is created again or copied. */
export const draftOf = ({ kind, seed }: Pick<BotFormProps, 'kind' | 'seed'>): GridDraft => {
  const grid = seed && recordOf(seed.order);
  if (!grid) return empty(kind);
  const { trend, ...usual } = empty(kind);
  const { borrows } = formTermsOf(kind.type);
  const { base, quote } = seed.order;
  const investsBase = borrows === 'loan' ? grid.earnCoin === base : usual.investsBase;
  return {
    ...empty(kind),
    isOwn: true,
    range: { bottom: typedNumber(grid.low), top: typedNumber(grid.high), row: typedNumber(grid.number) },
    gridType: grid.gridType || 'arithmetic',
    // Older records tell their direction by their type alone.
    trend:
      borrows &&
      (grid.trend === GridFuturesTrend.short || seed.order.orderType === variantOf(kind).typeOfShort)
        ? GridFuturesTrend.short
        : trend,
    investsBase,
    invest: typedBefore(seed, investsBase ? base : quote),
    leverage: grid.leverage || undefined,
    slippage: typedNumber(botData(seed.order).slippage),
    // A trigger that has been reached says nothing about the next bot.
    trigger: grid.isConditionAndNotTriggered ? typedNumber(grid.condition) : '',
    takeProfit: (borrows ? stopOf : anyStopOf)(seed.order, 'profit', grid.trailing),
    stopLoss: (borrows ? stopOf : anyStopOf)(seed.order, 'loss', grid.stop),
    moving: borrows ? undefined : movingOption(seed.order),
  };
};

const typeOf = (kind: BotKind, trend: GridFuturesTrend): string =>
  (trend === GridFuturesTrend.short && variantOf(kind).typeOfShort) || kind.type;

export type ChosenGrid = Omit<LoanGridForm, 'currentPrice' | 'baseAvailable' | 'quoteAvailable'>;

/** The grid that the fields describe, with the range that holds: the user's own one, or the proposed one. */
export const gridOf = (
  draft: GridDraft,
  range: TypedRange,
  { kind, symbol }: Pick<BotFormProps, 'kind' | 'symbol'>,
): ChosenGrid => {
  const { takeProfit, stopLoss, openingLimit, trend } = draft;
  return {
    botType: typeOf(kind, trend),
    symbol,
    top: range.top,
    bottom: range.bottom,
    count: range.row,
    // Proposed lines are equally far apart, whatever was chosen for one's own.
    gridType: draft.isOwn ? draft.gridType : 'arithmetic',
    trend,
    earnCoin: draft.investsBase ? symbol.base : symbol.quote,
    invest: draft.invest,
    useAllCoins: draft.useAllCoins,
    openPriceLimit: openingLimit && fractionOf(openingLimit),
    slippage: draft.slippage,
    triggerPrice: draft.trigger,
    ...(draft.isOwn && !draft.isStill && draft.moving),
    tpStopType: takeProfit.kind,
    takeProfitPrice: takeProfit.level,
    takeProfitDelay: takeProfit.delay,
    closeSellModelProfitStop: takeProfit.closeModel,
    slStopType: stopLoss.kind,
    stopLostPrice: stopLoss.level,
    stopLostDelay: stopLoss.delay,
    closeSellModelLossStop: stopLoss.closeModel,
    leverageRate: draft.leverage ?? 1,
    ...(isOnChain(symbol) && { cat_type: CateType.MEME_GRID }),
  };
};

/** The coin that an investment is counted in, with its decimals, and what there is of it. */
export const moneyOf = (
  { investsBase, useAllCoins }: GridDraft,
  symbol: ExchangeSymbol,
  funds: BotFormProps['funds'],
) => ({
  ...(investsBase || useAllCoins
    ? { coin: symbol.baseDisplay, precision: symbol.amount }
    : { coin: symbol.quoteDisplay, precision: moneyDecimals(symbol) }),
  // With both coins, the field tells what each order trades.
  available: useAllCoins ? undefined : investsBase ? funds?.base : funds?.quote,
});
