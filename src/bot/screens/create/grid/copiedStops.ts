import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { convertCopiedStop } from '@/bot/grid/convertCopiedStop';
import { isProfitStop } from '@/bot/grid/stopKinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import type { Stop } from '@/bot/screens/create/components/StopField';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Take-profit and stop-loss in the form for a new spot grid, taken from the bot that the user copies.

export const noStop: Stop = { level: '', delay: '0' };

type StopName = 'profit' | 'loss';

/** Price, or profit, at which the copied grid ends. 0 if it has no such stop. */
const levelOf = (order: ExchangeOrder, name: StopName): number => {
  const grid = gridOf(order);
  // The record calls the take-profit `trailing`.
  return (name === 'profit' ? grid?.trailing : grid?.stop) ?? 0;
};

/** Read from the server's data, as the parsed records of most grids lack the type. */
const stopTypeOf = (order: ExchangeOrder, name: StopName): unknown =>
  botData(order)[`${name}_stop_type`] || GridStopType.price;

/** Settings of a stop besides its level. */
const otherSettingsOf = (order: ExchangeOrder, name: StopName): Omit<Stop, 'level'> => {
  const data = botData(order);
  return {
    delay: numberFieldValue(data[`${name}_stop_delay`]) || '0',
    closeModel: toOptionalText(data[`close_sell_model_${name}_stop`]) || undefined,
  };
};

/** Stop of a copied bot at a price. Returns `noStop` if it has none, or a profit-based one, whose level is no price. */
export const priceStopOf = (order: ExchangeOrder, name: StopName): Stop => {
  const level = levelOf(order, name);
  if (!level || stopTypeOf(order, name) !== GridStopType.price) return noStop;
  return { level: numberFieldValue(level), ...otherSettingsOf(order, name) };
};

/**
 * Like `priceStopOf`, but also copies profit-based stops, for the kinds that support them. A profit amount stays the same if the
 * copied bot is the user's own. If it belongs to another user, whose investment differs, it becomes a fraction of the investment.
 */
export const anyStopOf = (order: ExchangeOrder, name: StopName): Stop => {
  const grid = gridSinceV4(order);
  const level = levelOf(order, name);
  const stopType = stopTypeOf(order, name);
  if (!grid || !level || !isProfitStop(stopType)) return priceStopOf(order, name);
  const copiedStop = convertCopiedStop(order, { kind: stopType, level }, grid.totalCost);
  // A stop-loss that secured a part of the profit would end a new bot immediately.
  const isSecuredProfit = name === 'loss' && Number(copiedStop.level) > 0;
  if (!copiedStop.level || isSecuredProfit) return noStop;
  return {
    level: '',
    copied: { kind: copiedStop.kind, profit: new SafeDecimal(copiedStop.level).toFixed() },
    ...otherSettingsOf(order, name),
  };
};
