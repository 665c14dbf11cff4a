import type * as spotGrids from '@/bot/kinds/spotGrids';
import { toRecordOrEmpty } from '@/network/answer/fields';
import type { ExchangeOrder } from './ExchangeOrder';
import { hasMovingRange } from './gridFields';
import { isNewerGrid } from './newerGrids';
import type { GridOrder } from './spotGridRecord';

// Each type of spot grid has its record in a field of its own. For example, `spotGrids` contains the type `gridV5`, with
// `{ records: { exchangeGridV5Order: … } }`: an `ExchangeOrder` of this type has its record in `exchangeGridV5Order`.

type FieldOf<GridType> = GridType extends { records: infer Records } ? keyof Records : never;
/** "exchangeGridV5Order", "exchangeGridV4Order" and so on. */
type GridField = FieldOf<(typeof spotGrids)[keyof typeof spotGrids]>;
/** An object and not a list, so that a missing field is a compile error. */
const isGridField: Record<GridField, true> = {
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
const fieldNames = Object.keys(isGridField) as GridField[];

/** A bot with a record in the given field, or in one of several. */
type BotWith<Field extends GridField> = Field extends GridField
  ? Extract<ExchangeOrder, Record<Field, object>>
  : never;
export type SpotGridBot = BotWith<GridField>;

/** Record of a spot grid of any version. Undefined for other bots. */
export function gridOf(bot: SpotGridBot): GridOrder;
export function gridOf(bot: ExchangeOrder): GridOrder | undefined;
export function gridOf(bot: ExchangeOrder) {
  const usedField = fieldNames.find((field) => bot[field]);
  return usedField && bot[usedField];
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
