import type * as spotGrids from '@/bot/kinds/spotGrids';
import { toRecordOrEmpty } from '@/network/answer/fields';
import type { ExchangeOrder } from './ExchangeOrder';
import { isNewerGrid } from './newerGrids';
import { type GridOrder, hasMovingRange } from './spotGridRecord';

type RecordNameOf<Kind> = Kind extends { records: infer Records } ? keyof Records : never;
type GridName = RecordNameOf<(typeof spotGrids)[keyof typeof spotGrids]>;
/** Fields of `ExchangeOrder` that contain a spot grid. A missing one is a compile error. */
const records: Record<GridName, true> = {
  exchangeGridV5Order: true,
  exchangeGridV4Order: true,
  exchangeGridV3Order: true,
  exchangeIGOrder: true,
  exchangeGridOrder: true,
  exchangeGridClassicOrder: true,
  exchangeGridProOrder: true,
  exchangeShortGridOrder: true,
  exchangeLoanGridOrder: true,
  exchangeLeverageGridOrder: true,
  exchangeLeverageShortGridOrder: true,
  // Older futures grids have the record of a spot grid.
  exchangeFutureGridOrder: true,
};
const names = Object.keys(records) as GridName[];

export type SpotGridBot = { [Name in GridName]: Extract<ExchangeOrder, Record<Name, object>> }[GridName];

/** Record of a spot grid of any version. Undefined for other bots. */
export function gridOf(bot: SpotGridBot): GridOrder;
export function gridOf(bot: ExchangeOrder): GridOrder | undefined;
export function gridOf(bot: ExchangeOrder) {
  const name = names.find((field) => bot[field]);
  return name && bot[name];
}

/** Range and leverage of any grid, for changes that depend on them. Leaves out the prices of a range that follows the market. */
export const rangeOf = (bot: ExchangeOrder) => {
  const grid = bot.exchangeGridV4FuturesOrder ?? gridOf(bot);
  const isMoving = hasMovingRange(toRecordOrEmpty(bot.originOrderData.hm_order_data));
  return {
    range: isMoving ? undefined : [grid?.low, grid?.high],
    grids: grid?.number,
    leverage: grid?.leverage,
  };
};

/** Coin in which a grid counts its profit. Only older grids can use the base coin. */
export const gridCoinOf = (bot: ExchangeOrder, { earnCoin }: GridOrder) =>
  earnCoin === bot.base && !isNewerGrid(bot) ? bot.base : bot.quote;
