import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { MartingalePriceScaleType, MTGCoinScaleType } from '@/trade_api/botTerms';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { isPositive } from '../isPositive';
import type { DiyOrder } from './request';
import { immediately, type Signal } from './signals';

// What servers tell of a martingale, as its form was filled in: the other way round of the requests. An exact text is read
// from an exact text, so that a copy has the very fields of its model.

/** What isn't set is empty; a 0 sets nothing either. */
const numberIn = (value: unknown): string => {
  const text = textOf(value);
  return isPositive(text) ? new SafeDecimal(text).toFixed() : '';
};
const percentOf = (value: unknown): string => {
  const text = numberIn(value);
  return text && new SafeDecimal(text).times(100).toFixed();
};

/** The orders of a table, in percent; nothing where the orders follow a rule. */
export const tableOf = ({ price_scale_type, price_scale_param }: Data): DiyOrder[] | undefined => {
  if (price_scale_type !== MTGCoinScaleType.custom) return undefined;
  const rows = recordsOf(isRecord(price_scale_param) ? price_scale_param.data : undefined);
  return rows.map(({ price_scale, shares, tp }) => ({
    price_scale: percentOf(price_scale) || '0',
    shares: textOf(shares) ?? '',
    ...(tp !== undefined && { tp: percentOf(tp) || '0' }),
  }));
};

const signalOf = ({ signal_type, signal_param }: Data): Signal =>
  textOf(signal_type) === undefined
    ? immediately
    : { signal_type: String(signal_type), signal_param: isRecord(signal_param) ? signal_param : {} };

const stepsOf = (coin: Data) => {
  const isFixed = coin.price_scale_type === MTGCoinScaleType.fixedNum;
  return {
    priceScaleType: isFixed ? MartingalePriceScaleType.fixed_num : MartingalePriceScaleType.percentage,
    priceScale: isFixed ? numberIn(coin.price_scale_param) : percentOf(coin.price_scale_param),
    safetyOrders: textOf(coin.safety_orders) ?? '',
    volumeScale: numberIn(coin.volume_scale),
  };
};

const startOf = (coin: Data) => ({
  takeProfit: percentOf(coin.take_profit_ratio),
  condition: numberIn(coin.condition),
  stopScalingPrice: numberIn(coin.stop_scaling_price),
  stopScalingPriceBottom: numberIn(coin.stop_scaling_price_bottom),
  signal: signalOf(coin),
});

export const typedMartingale = (record: Data) => {
  const [coin = {}] = recordsOf(record.coins);
  const table = tableOf(coin);
  const stopLoss = percentOf(record.stop_loss_percent);
  return {
    ...(table ? {} : stepsOf(coin)),
    ...(table && { table }),
    ...startOf(coin),
    priceScaleTrailing: percentOf(coin.price_scale_trailing_percent),
    takeProfitTrailing: percentOf(coin.take_profit_trailing_percent),
    maxActiveSafetyOrders: numberIn(coin.max_active_safety_orders),
    maxActiveCoins: numberIn(record.max_active_coins),
    // Only one of the two is ever set.
    stopLoss,
    unrealizedStopLoss: stopLoss ? '' : percentOf(record.unrealized_stop_loss_percent),
  };
};

/** A stop that was changed to a price or an amount while the bot ran means nothing to a new one. */
const shareStop = (record: Data, name: 'profit_stop' | 'loss_stop'): string =>
  record[`${name}_type`] === 'profit_ratio' ? percentOf(record[name]) : '';

export const typedFuturesMartingale = (record: Data) => {
  const coin = { ...record, ...recordsOf(record.portfolio)[0] };
  return {
    ...stepsOf(coin),
    ...startOf(coin),
    trend: coin.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
    leverage: Number(textOf(coin.leverage)) || 1,
    profitStop: shareStop(record, 'profit_stop'),
    lossStop: shareStop(record, 'loss_stop'),
  };
};
