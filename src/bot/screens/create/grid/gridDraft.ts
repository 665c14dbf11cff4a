import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import { fractionOf, numberFieldValue } from '@/bot/create/formNumbers';
import { formTermsOf } from '@/bot/create/formTerms';
import { enteredAmountOf } from '@/bot/create/seed';
import { isOnChain } from '@/bot/grid/isOnChain';
import type { LoanGridForm } from '@/bot/loanGrid/loanGridForm';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import type { Stop } from '@/bot/screens/create/components/StopField';
import { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { anyStopOf, noStop, priceStopOf } from './copiedStops';
import { variantOf } from './gridVariants';

/** Values of a spot grid's form. `draftOf` takes them from a copied bot, and `gridSettingsOf` creates the settings to send. */
export interface GridDraft {
  /** Uses a custom range instead of a suggested one. */
  isCustom: boolean;
  /** Period in days that identifies the selected suggestion. Undefined selects the default one. */
  period?: string;
  /** Undefined until edited: the suggested range is displayed then. */
  range?: TypedRange;
  /** "arithmetic" or "geometric" spacing of the levels. */
  gridType: string;
  trend: GridFuturesTrend;
  /** Invests the base coin instead of the quote coin. */
  investsBase: boolean;
  /** Invests both coins. The user then enters the size of each order, not the investment. */
  useAllCoins: boolean;
  /** The entered amount: the investment, or with `useAllCoins` the size of each order in the base coin. */
  invest: string;
  leverage?: number;
  /**
   * How much worse than the start price the price of the first trade can be. Beyond that, the bot waits. In percent, as the user
   * types it: "0.5" for 0.5%. Empty for no limit.
   */
  openingLimit: string;
  /**
   * Maximum slippage of all market orders. A fraction, as returned by the sheet in which the user selects it: "0.005" for 0.5%.
   * Empty for no limit.
   */
  slippage: string;
  /** Price at which the bot starts. Empty to start immediately. */
  trigger: string;
  takeProfit: Stop;
  stopLoss: Stop;
  /** Settings of a range that follows the price, copied from another bot. */
  moving?: Pick<
    SpotGridSettings,
    'movingIndicatorType' | 'movingIndicatorInterval' | 'movingIndicatorParam' | 'movingTrailingUpParam'
  >;
  /** The user has turned off the copied `moving` settings. */
  isRangeFixed?: boolean;
}

/** Fields that stay when the user selects another pair. */
export const choices = [
  'isCustom',
  'period',
  'gridType',
  'trend',
  'investsBase',
  'leverage',
  'useAllCoins',
  'openingLimit',
  'slippage',
  'moving',
  'isRangeFixed',
] as const satisfies readonly (keyof GridDraft)[];

/** Undefined if one of the settings is missing, as the server requires all of them. */
const movingOption = (order: ExchangeOrder): GridDraft['moving'] => {
  const { movingIndicatorType, movingIndicatorInterval, movingIndicatorParam, movingTrailingUpParam } =
    gridSinceV3(order) ?? {};
  return movingIndicatorType && movingIndicatorInterval && movingIndicatorParam && movingTrailingUpParam
    ? { movingIndicatorType, movingIndicatorInterval, movingIndicatorParam, movingTrailingUpParam }
    : undefined;
};

const emptyDraft = (kind: BotKind): GridDraft => {
  const { suggestions, isShort, investsBase } = variantOf(kind);
  return {
    isCustom: !suggestions,
    gridType: 'arithmetic',
    trend: isShort ? GridFuturesTrend.short : GridFuturesTrend.long,
    investsBase,
    invest: '',
    useAllCoins: false,
    openingLimit: '',
    slippage: '',
    trigger: '',
    takeProfit: noStop,
    stopLoss: noStop,
  };
};

/** Initial values, taken from the copied bot if there is one. */
export const draftOf = ({ kind, seed }: Pick<BotFormProps, 'kind' | 'seed'>): GridDraft => {
  const defaults = emptyDraft(kind);
  const grid = seed && gridOf(seed.order);
  if (!grid) return defaults;
  const { order } = seed;
  /** Set for grids that trade with borrowed funds: 'loan' for loan grids, 'whole' for leverage grids. */
  const { borrows } = formTermsOf(kind.type);
  // Only in the form for loan grids can the user select the invested coin, which the server calls `earnCoin`.
  const investsBase = borrows === 'loan' ? grid.earnCoin === order.base : defaults.investsBase;
  const copiedDraft: GridDraft = {
    ...defaults,
    isCustom: true,
    range: {
      bottom: numberFieldValue(grid.low),
      top: numberFieldValue(grid.high),
      row: numberFieldValue(grid.number),
    },
    gridType: grid.gridType || 'arithmetic',
    investsBase,
    invest: enteredAmountOf(seed, investsBase ? order.base : order.quote),
    leverage: grid.leverage || undefined,
    slippage: numberFieldValue(botData(order).slippage),
    // A trigger price that was reached isn't copied.
    trigger: grid.isConditionAndNotTriggered ? numberFieldValue(grid.condition) : '',
  };
  if (borrows)
    return {
      ...copiedDraft,
      // The user can select the direction of such grids. That of all others depends on the kind.
      trend: grid.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
      // They only support stops at a price.
      takeProfit: priceStopOf(order, 'profit'),
      stopLoss: priceStopOf(order, 'loss'),
    };
  return {
    ...copiedDraft,
    takeProfit: anyStopOf(order, 'profit'),
    stopLoss: anyStopOf(order, 'loss'),
    moving: movingOption(order),
  };
};

/** Type of the bot for the server, which has separate types for long and short leverage grids. */
const typeOf = (kind: BotKind, trend: GridFuturesTrend): string =>
  (trend === GridFuturesTrend.short && variantOf(kind).typeOfShort) || kind.type;

/** A stop in the settings to send. Without a `type`, its level is a price. */
const stopToSend = ({ level, copied }: Stop) =>
  // Copied stops can end the bot at a profit or loss instead of a price.
  copied ? { type: copied.kind, level: copied.profit } : { type: undefined, level };

export type SpotGridSettings = Omit<LoanGridForm, 'currentPrice' | 'baseAvailable' | 'quoteAvailable'>;

/** Combines the form values with the current range, which is either custom or suggested. */
export const gridSettingsOf = (
  draft: GridDraft,
  range: TypedRange,
  { kind, symbol }: Pick<BotFormProps, 'kind' | 'symbol'>,
): SpotGridSettings => {
  const { takeProfit, stopLoss, openingLimit, trend } = draft;
  const sentTakeProfit = stopToSend(takeProfit);
  const sentStopLoss = stopToSend(stopLoss);
  return {
    botType: typeOf(kind, trend),
    symbol,
    top: range.top,
    bottom: range.bottom,
    count: range.row,
    // Suggested ranges always have arithmetic levels.
    gridType: draft.isCustom ? draft.gridType : 'arithmetic',
    trend,
    earnCoin: draft.investsBase ? symbol.base : symbol.quote,
    invest: draft.invest,
    useAllCoins: draft.useAllCoins,
    openPriceLimit: openingLimit && fractionOf(openingLimit),
    slippage: draft.slippage,
    triggerPrice: draft.trigger,
    ...(draft.isCustom && !draft.isRangeFixed && draft.moving),
    tpStopType: sentTakeProfit.type,
    takeProfitPrice: sentTakeProfit.level,
    takeProfitDelay: takeProfit.delay,
    closeSellModelProfitStop: takeProfit.closeModel,
    slStopType: sentStopLoss.type,
    stopLostPrice: sentStopLoss.level,
    stopLostDelay: stopLoss.delay,
    closeSellModelLossStop: stopLoss.closeModel,
    leverageRate: draft.leverage ?? 1,
    ...(isOnChain(symbol) && { cat_type: CateType.MEME_GRID }),
  };
};

/** Coin of the investment, with its decimals and available balance. */
export const investmentCoinOf = (
  { investsBase, useAllCoins }: GridDraft,
  symbol: ExchangeSymbol,
  funds: BotFormProps['funds'],
) => {
  const base = { coin: symbol.baseDisplay, precision: symbol.amount };
  // The field is the size of each order then, in the base coin, so neither balance applies.
  if (useAllCoins) return { ...base, available: undefined };
  if (investsBase) return { ...base, available: funds?.base };
  return { coin: symbol.quoteDisplay, precision: investmentDecimals(symbol), available: funds?.quote };
};
