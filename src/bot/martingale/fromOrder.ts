import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { typedLoss, typedNumber, typedPercent } from '@/bot/create/typed';
import { MartingalePriceScaleType, MTGCoinScaleType } from '@/bot/terms';
import { type Data, flagOf, recordsOf, textOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import type { DiyOrder } from './request';
import { immediately, manual, type Signal, timeLapse } from './signals';

// Converts the record of a martingale to the values of its form.

/** Custom order table in percent. Undefined if the orders follow a rule. */
const tableOf = ({ price_scale_type, price_scale_param }: Data): DiyOrder[] | undefined => {
  if (price_scale_type !== MTGCoinScaleType.custom) return undefined;
  const rows = recordsOf(isRecord(price_scale_param) ? price_scale_param.data : undefined);
  return rows.map(({ price_scale, shares, tp }) => ({
    price_scale: typedPercent(price_scale) || '0',
    shares: textOf(shares) ?? '',
    ...(tp !== undefined && { tp: typedPercent(tp) || '0' }),
  }));
};

export const signalOf = ({ signal_type, signal_param }: Data): Signal =>
  textOf(signal_type) === undefined
    ? immediately
    : { signal_type: String(signal_type), signal_param: isRecord(signal_param) ? signal_param : {} };

const stepsOf = (coin: Data) => {
  const isFixed = coin.price_scale_type === MTGCoinScaleType.fixedNum;
  return {
    priceScaleType: isFixed ? MartingalePriceScaleType.fixed_num : MartingalePriceScaleType.percentage,
    priceScale: isFixed ? typedNumber(coin.price_scale_param) : typedPercent(coin.price_scale_param),
    safetyOrders: textOf(coin.safety_orders) ?? '',
    volumeScale: typedNumber(coin.volume_scale),
  };
};

const startOf = (coin: Data) => ({
  takeProfit: typedPercent(coin.take_profit_ratio),
  condition: typedNumber(coin.condition),
  stopScalingPrice: typedNumber(coin.stop_scaling_price),
  stopScalingPriceBottom: typedNumber(coin.stop_scaling_price_bottom),
  signal: signalOf(coin),
});

/** Current coins of a spot martingale, without removed ones. */
export const coinsIn = ({ coins }: Data): Data[] =>
  recordsOf(coins).filter(({ is_deleted }) => !flagOf(is_deleted));

export const typedMartingale = (record: Data) => {
  const [coin = {}] = coinsIn(record);
  const table = tableOf(coin);
  const stopLoss = typedLoss(record.stop_loss_percentage);
  return {
    ...(table ? {} : stepsOf(coin)),
    ...(table && { table }),
    ...startOf(coin),
    priceScaleTrailing: typedPercent(coin.price_scale_trailing_percent),
    takeProfitTrailing: typedPercent(coin.take_profit_trailing_percent),
    maxActiveSafetyOrders: typedNumber(coin.max_active_safety_orders),
    maxActiveCoins: typedNumber(record.max_active_coins),
    // The two stop-losses exclude each other.
    stopLoss,
    unrealizedStopLoss: stopLoss ? '' : typedLoss(record.unrealized_stop_loss_percentage),
  };
};

/** A stop that was changed to a price or amount can't be used for a new bot. */
const isPercentage = (type: unknown) => type === GridStopType.profit_ratio;

/** Only these signals are supported for futures. All others are replaced by an immediate start. */
const futuresSignals: ReadonlySet<string> = new Set([manual.signal_type, timeLapse('').signal_type]);

export const typedFuturesMartingale = (record: Data) => {
  const coin = { ...record, ...recordsOf(record.portfolio)[0] };
  const signal = signalOf(coin);
  return {
    ...stepsOf(coin),
    ...startOf(coin),
    signal: futuresSignals.has(signal.signal_type) ? signal : immediately,
    trend: coin.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
    leverage: Number(textOf(coin.leverage)) || 1,
    profitStop: isPercentage(record.profit_stop_type) ? typedPercent(record.profit_stop) : '',
    lossStop: isPercentage(record.loss_stop_type) ? typedLoss(record.loss_stop) : '',
  };
};
