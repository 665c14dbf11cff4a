import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { convertCopiedStop } from '@/bot/grid/convertCopiedStop';
import { isProfitStop } from '@/bot/grid/stopKinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import type { Stop } from '@/bot/screens/create/components/StopField';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
// Take-profit and stop-loss in the form for a new spot grid, taken from the bot that the user copies.

export const noStop: Stop = { level: '', delay: '0' };

type StopName = 'profit' | 'loss';

/** Stop of a copied bot with all its settings. */
const stopWithSettings = (order: ExchangeOrder, name: StopName, level: number): Stop => {
  const data = botData(order);
  return {
    level: numberFieldValue(level),
    delay: numberFieldValue(data[`${name}_stop_delay`]) || '0',
    closeModel: toOptionalText(data[`close_sell_model_${name}_stop`]) || undefined,
  };
};

/** Stop of a copied bot at a price. Returns `noStop` if it has none, or a profit-based one, whose level is no price. */
export const priceStopOf = (order: ExchangeOrder, name: StopName, level: number): Stop => {
  const type = botData(order)[`${name}_stop_type`] || GridStopType.price;
  return level && type === GridStopType.price ? stopWithSettings(order, name, level) : noStop;
};

/**
 * Like `priceStopOf`, but also copies profit-based stops, for the kinds that support them. Amounts of other users become fractions
 * of the investment.
 */
export const anyStopOf = (order: ExchangeOrder, name: StopName, level: number): Stop => {
  // Newer grids can be published under an older type, whose record lacks the type of the stop.
  const grid = gridSinceV4(order);
  const stopType = botData(order)[`${name}_stop_type`];
  if (!grid || !level || !isProfitStop(stopType)) return priceStopOf(order, name, level);
  const copiedStop = convertCopiedStop(order, { kind: stopType, level }, grid.totalCost);
  // A stop-loss that secured a part of the profit would end a new bot immediately.
  const isSecuredProfit = name === 'loss' && Number(copiedStop.level) > 0;
  if (!copiedStop.level || isSecuredProfit) return noStop;
  return {
    ...stopWithSettings(order, name, level),
    // `stopWithSettings` omits negative levels, but those of losses are negative.
    level: new SafeDecimal(copiedStop.level).toFixed(),
    kind: copiedStop.kind,
  };
};
