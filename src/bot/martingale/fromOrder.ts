import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { lossFieldValue, numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import { MartingalePriceScaleType, MTGCoinScaleType } from '@/bot/terms';
import { type Data, toBoolean, toOptionalText, toRecordList } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { type RoundSignal, startAfterDelay, startImmediately, startManually } from './signals';
import type { DiyOrder } from './spotForm';

// Converts the server's record of a martingale bot to the values of the form that creates one, so that the user can copy the bot.
// In the form, rates are percentages, and losses have no sign: see `MartingaleForm`.

/** Rows of a custom order table: price steps and take-profits in percent, and relative sizes. */
const readTable = (param: unknown): DiyOrder[] =>
  toRecordList(isRecord(param) ? param.data : undefined).map(({ price_scale, shares, tp }) => ({
    price_scale: percentFieldValue(price_scale) || '0',
    shares: toOptionalText(shares) ?? '',
    ...(tp !== undefined && { tp: percentFieldValue(tp) || '0' }),
  }));

export const readRoundSignal = ({ signal_type, signal_param }: Data): RoundSignal =>
  toOptionalText(signal_type) === undefined
    ? startImmediately
    : { signal_type: String(signal_type), signal_param: isRecord(signal_param) ? signal_param : {} };

/** Settings for orders that follow a rule. `price_scale_param` is then the price step: an amount with `fixedNum`, or a fraction. */
const orderRuleOf = (coin: Data) => {
  const isFixed = coin.price_scale_type === MTGCoinScaleType.fixedNum;
  return {
    priceScaleType: isFixed ? MartingalePriceScaleType.fixed_num : MartingalePriceScaleType.percentage,
    priceScale: isFixed
      ? numberFieldValue(coin.price_scale_param)
      : percentFieldValue(coin.price_scale_param),
    safetyOrders: toOptionalText(coin.safety_orders) ?? '',
    volumeScale: numberFieldValue(coin.volume_scale),
  };
};

const startSettingsOf = (coin: Data) => ({
  takeProfit: percentFieldValue(coin.take_profit_ratio),
  // `condition` is the trigger price. The two `stop_scaling…` prices limit the range in which the bot buys or starts a round.
  condition: numberFieldValue(coin.condition),
  stopScalingPrice: numberFieldValue(coin.stop_scaling_price),
  stopScalingPriceBottom: numberFieldValue(coin.stop_scaling_price_bottom),
  signal: readRoundSignal(coin),
});

/** Current coins of a spot martingale, without removed ones. */
export const coinsIn = ({ coins }: Data): Data[] =>
  toRecordList(coins).filter(({ is_deleted }) => !toBoolean(is_deleted));

/**
 * Stop-losses are negative fractions: -0.1 ends the bot after a loss of 10%. A positive one secures a part of the profit that the
 * bot has already made. It is omitted, as it would end a new bot immediately.
 */
const stopLossValue = (fraction: unknown) => (Number(fraction) > 0 ? '' : lossFieldValue(fraction));

export const martingaleFormValues = (record: Data) => {
  // All coins have the same settings.
  const [coin = {}] = coinsIn(record);
  // With `custom`, `price_scale_param` contains a table of all orders, which replaces the rule.
  const table =
    coin.price_scale_type === MTGCoinScaleType.custom ? readTable(coin.price_scale_param) : undefined;
  const stopLoss = stopLossValue(record.stop_loss_percentage);
  return {
    ...(table ? {} : orderRuleOf(coin)),
    ...(table && { table }),
    ...startSettingsOf(coin),
    priceScaleTrailing: percentFieldValue(coin.price_scale_trailing_percent),
    takeProfitTrailing: percentFieldValue(coin.take_profit_trailing_percent),
    maxActiveSafetyOrders: numberFieldValue(coin.max_active_safety_orders),
    maxActiveCoins: numberFieldValue(record.max_active_coins),
    // The two stop-losses exclude each other.
    stopLoss,
    unrealizedStopLoss: stopLoss ? '' : lossFieldValue(record.unrealized_stop_loss_percentage),
  };
};

/** A stop that was changed to a price or amount can't be used for a new bot. */
const isPercentage = (type: unknown) => type === GridStopType.profit_ratio;

/** Only these signals are supported for futures. All others are replaced by an immediate start. */
const futuresSignals: ReadonlySet<string> = new Set([
  startManually.signal_type,
  startAfterDelay('').signal_type,
]);

export const futuresMartingaleFormValues = (record: Data) => {
  // The settings are partly in the record itself, and partly in its only portfolio entry.
  const coin = { ...record, ...toRecordList(record.portfolio)[0] };
  const signal = readRoundSignal(coin);
  return {
    ...orderRuleOf(coin),
    ...startSettingsOf(coin),
    signal: futuresSignals.has(signal.signal_type) ? signal : startImmediately,
    trend: coin.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
    leverage: Number(toOptionalText(coin.leverage)) || 1,
    profitStop: isPercentage(record.profit_stop_type) ? percentFieldValue(record.profit_stop) : '',
    lossStop: isPercentage(record.loss_stop_type) ? stopLossValue(record.loss_stop) : '',
  };
};
