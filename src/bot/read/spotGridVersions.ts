import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import {
  type Data,
  defineRecord,
  enumValue,
  flag,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  text,
  texts,
  totalSinceStart,
} from '@/network/answer/fields';
import { stopTypeFields } from './gridFields';
import { convertGrid } from './spotGridRecord';

// Records of spot grids of versions 3 to 5. Only version 5 can still be created, but older grids still run. Fields in camelCase have
// the same name in snake_case on the server.

/** Options of a moving range. `movingTrailingUpParam`: how far the price must leave the range before it moves, as a fraction. */
const convertMoving = defineRecord({
  movingTrailingUpParam: numberOrZero(),
  ...texts('movingIndicatorType', 'movingIndicatorInterval', 'movingIndicatorParam'),
});
const movingOf = (data: Data) => {
  const moving = convertMoving(data);
  return { ...moving, movingOpened: moving.movingTrailingUpParam !== 0 };
};

const convertV3Fields = defineRecord({
  // `…Need`: funds for the open orders.
  ...numbersOrZero('baseNeed', 'quoteNeed', 'realizedProfit', 'pausePrice'),
  isTrialFund: flag(),
  // Seconds for which the price must stay beyond the stop-loss or take-profit before the bot closes.
  lossStopDelay: optionalAmount(),
  profitStopDelay: optionalAmount(),
});
export const _convertGridV3ToInnerOrderInfo = (data: Data, pair?: { base: string }) => ({
  ...convertGrid(data, pair),
  ...convertV3Fields(data),
  ...movingOf(data),
});

const convertV4Fields = defineRecord({
  close_sell_model: enumValue(BotOrderCloseModel),
  // Balances at the start.
  ...numbersOrNaN('open_base_amount', 'open_quote_amount'),
  // Balances before the closing sold any coins.
  ...numbersOrNaN('base_amount_before_sell', 'quote_amount_before_sell'),
  // Prices in USDT at which the closing sold the coins.
  ...numbersOrZero('base_sell_price', 'quote_sell_price'),
  // Dollar prices of the quote coin, at the start and at the end.
  ...numbersOrZero('openQuotePrice', 'closed_quote_price'),
  // Price at which the grid is worth its investment, without the profit of its trades.
  ...numbersOrNaN('breakEvenWithoutGridProfit'),
  ...numbersOrZero('openInitPrice', 'close_slippage'),
  /** The grid invests its profit by itself. */
  profitAutoReinvest: flag(),
  /** Reinvested profit. */
  profit_reinvest: totalSinceStart(),
  /** The same under its name in the records of futures grids. Undefined if there is none. */
  profitReinvest: optionalAmount('profit_reinvest'),
});

export const _convertGridV4ToInnerOrderInfo = (data: Data) => ({
  ...convertGrid(data),
  ...convertV4Fields(data),
  ...movingOf(data),
});
export type GridV4Order = ReturnType<typeof _convertGridV4ToInnerOrderInfo>;

const convertV5Fields = defineRecord({
  ...stopTypeFields,
  /** Fraction of the profit that the leader receives. */
  share_ratio: text(),
});
export const _convertGridV5ToInnerOrderInfo = (data: Data) => ({
  ..._convertGridV4ToInnerOrderInfo(data),
  ...convertV5Fields(data),
});
export type GridV5Order = ReturnType<typeof _convertGridV5ToInnerOrderInfo>;
