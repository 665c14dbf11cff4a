import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { enteredAmountOf } from '@/bot/create/seed';
import { futuresMartingaleFormValues } from '@/bot/martingale/fromOrder';
import { checkMTGFuturesCondition, judgePriceInTradeRange } from '@/bot/martingale/futuresChecks';
import type { FuturesMartingaleForm } from '@/bot/martingale/futuresRequest';
import { startImmediately } from '@/bot/martingale/signals';
import type { MartingaleSuggestion } from '@/bot/martingale/suggestions';
import { copiedStepOf, stepOf } from '@/bot/screens/create/martingale/martingaleDraft';
import { MartingalePriceScaleType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';

// A futures martingale opens a position, and increases it each time the price moves against it by a step. This improves the average
// price, so that a smaller recovery is enough for a profit.

/** Values of the form; empty texts are not set. */
const emptyDraft = {
  /** Uses the server's suggestion for `riskType` instead of the custom settings below. */
  isProposed: true,
  riskType: '',
  trend: GridFuturesTrend.long as GridFuturesTrend,
  /** 0 uses the suggested leverage, or `defaultLeverage` if there is none. */
  leverage: 0,
  priceScaleType: MartingalePriceScaleType.percentage as keyof typeof MartingalePriceScaleType,
  /** Step between the prices of two orders, as a percentage and as an amount in the quote coin: see `stepOf`. */
  priceScale: '1',
  priceScaleAmount: '',
  /** Number of orders after the first one. */
  safetyOrders: '5',
  /** Factor by which the size of each order grows. */
  volumeScale: '1.5',
  /** Profit of each round, in percent. */
  takeProfit: '1',
  /** Trigger price. */
  condition: '',
  /** Highest and lowest price at which the bot trades. */
  stopScalingPrice: '',
  stopScalingPriceBottom: '',
  signal: startImmediately,
  /** Total profit or loss at which the whole bot ends, in percent. */
  profitStop: '',
  lossStop: '',
  invest: '',
  /** Additional margin, which lowers the risk of liquidation. */
  extraMargin: '',
};
export type FuturesDraft = typeof emptyDraft;

/** Fields that stay when the user selects another pair. Prices and amounts would not fit it, so they are left out. */
export const choices = [
  'isProposed',
  'riskType',
  'trend',
  'leverage',
  'priceScaleType',
  'priceScale',
  'safetyOrders',
  'volumeScale',
  'takeProfit',
  'signal',
  'profitStop',
  'lossStop',
] as const satisfies readonly (keyof FuturesDraft)[];

/** Initial values of the form: the defaults, or the settings of the bot that the user copies (`seed`). */
export const draftOf = ({ seed, params }: BotFormProps): FuturesDraft => {
  const trend = params.initTrend ?? emptyDraft.trend;
  const record = seed?.order.exchangeMTGFuturesOrder;
  if (!record) return { ...emptyDraft, trend };
  const copiedSettings = futuresMartingaleFormValues(botData(seed.order));
  return {
    ...emptyDraft,
    isProposed: false,
    ...copiedSettings,
    ...copiedStepOf(copiedSettings),
    invest: enteredAmountOf(seed, seed.order.quote),
    // A trigger price that was reached isn't copied.
    ...(!record.isConditionAndNotTriggered && { condition: '' }),
  };
};

const defaultLeverage = 3;

/** Settings of a new bot, without the values that change by themselves: the price, the balance and the minimum investment. */
export type FuturesMartingale = Omit<FuturesMartingaleForm, 'currentPrice' | 'minInvest' | 'available'>;

/**
 * Settings of the new bot. With `isProposed`, steps, orders and take-profit are those of the server's suggestion, and empty until
 * it has loaded. The user only selects the direction, the leverage and the amounts then: the trigger price, the signal and the
 * stops of the draft are ignored.
 */
export const futuresMartingaleOf = (
  draft: FuturesDraft,
  symbol: ExchangeSymbol,
  suggestion?: MartingaleSuggestion,
): FuturesMartingale => {
  const {
    isProposed,
    riskType: _,
    priceScaleAmount: _amount,
    trend,
    invest,
    extraMargin,
    ...settings
  } = draft;
  const leverage = draft.leverage || Number(suggestion?.leverage) || defaultLeverage;
  if (!isProposed)
    return { ...settings, priceScale: stepOf(draft), symbol, trend, invest, extraMargin, leverage };
  const { priceScale = '', safetyOrders = '', volumeScale, takeProfit = '' } = suggestion ?? {};
  return {
    symbol,
    trend,
    invest,
    extraMargin,
    leverage,
    priceScaleType: MartingalePriceScaleType.percentage,
    priceScale,
    safetyOrders,
    volumeScale,
    takeProfit,
  };
};

/**
 * Removes settings of a copied bot that don't fit the current price, such as a trigger price that is already reached. The form lists
 * them for the user by `removedSettings`. Despite their names, its flags aren't validation errors: each means that the copy lacks
 * this setting.
 */
export const removeUnfitSettings = (draft: FuturesDraft, { seed }: BotFormProps, price: Numeric) => {
  const { condition, stopScalingPrice: top, stopScalingPriceBottom: bottom } = draft;
  if (!seed) return { removedSettings: {}, draft };
  const isTriggerUnfit =
    checkMTGFuturesCondition(condition, { currentPrice: price, top, bottom }).state !== 'normal';
  const isOutsideTradeRange = !judgePriceInTradeRange({ price, top, bottom });
  // `futuresMartingaleFormValues` has already left out a stop-loss that is a price or an amount, or that secures a profit.
  const hadStopLoss = toNumberOrZero(botData(seed.order).loss_stop) !== 0;
  const isStopLossMissing = hadStopLoss && draft.lossStop === '';
  return {
    removedSettings: {
      triggerError: isTriggerUnfit,
      lossStopError: isStopLossMissing,
      tradeRangeError: isOutsideTradeRange,
    },
    draft: {
      ...draft,
      ...(isTriggerUnfit && { condition: '' }),
      ...(isOutsideTradeRange && { stopScalingPrice: '', stopScalingPriceBottom: '' }),
    },
  };
};
