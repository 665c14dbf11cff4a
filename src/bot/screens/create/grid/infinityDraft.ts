import { botData } from '@/bot/card/botState';
import { numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import { type BotSeed, enteredAmountOf } from '@/bot/create/seed';
import { toOptionalText } from '@/network/answer/fields';
import { noStop, priceStopOf } from './copiedStops';
import type { AdvancedDraft } from './GridAdvanced';

/** Values of an infinity grid's form. */
export interface InfinityDraft extends AdvancedDraft {
  /** The custom settings: lowest price, and profit per grid in percent. They follow the suggested ones until the user edits them. */
  bottom?: string;
  percent?: string;
}

/** Choices that don't depend on the pair, so the form keeps them when the user selects another one. */
export const fieldsKeptForOtherPairs = [
  'isCustom',
  'percent',
  'gridType',
  'useAllCoins',
  'openingLimit',
  'slippage',
] as const satisfies readonly (keyof InfinityDraft)[];

/** Initial values, taken from the copied bot if there is one. */
export const draftOf = (seed?: BotSeed): InfinityDraft => {
  const order = seed?.order;
  const grid = order?.exchangeIGOrder;
  const data = order ? botData(order) : {};
  return {
    isCustom: order !== undefined,
    bottom: grid && numberFieldValue(grid.low),
    percent: grid && percentFieldValue(data.profit_per_grid),
    gridType: toOptionalText(data.grid_type) ?? 'geometric',
    invest: enteredAmountOf(seed, order?.quote ?? ''),
    useAllCoins: false,
    openingLimit: '',
    slippage: numberFieldValue(data.slippage),
    // A trigger price that was reached isn't copied.
    trigger: grid?.isConditionAndNotTriggered ? numberFieldValue(grid.condition) : '',
    takeProfit: order && grid ? priceStopOf(order, 'profit') : noStop,
    stopLoss: order && grid ? priceStopOf(order, 'loss') : noStop,
  };
};
