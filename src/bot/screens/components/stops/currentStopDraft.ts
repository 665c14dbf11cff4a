import { GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { closeOrderTypes, stopLevelFieldValue } from '@/bot/grid/stopKinds';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { StopSellModel } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { emptyDraft, type StopDraft, type StopSide } from './stopDraft';

/**
 * Current take-profit or stop-loss in the record of a grid. `level`: a price or a signed profit, 0 if there is no stop. `sellModel`:
 * the coin that is paid out after the stop.
 */
const currentStopOf = (grid: FuturesGridOrder, side: StopSide) =>
  side === 'tp'
    ? {
        type: grid.profit_stop_type,
        // Records call the level of the take-profit `trailing…`.
        level: Number(grid.trailing_for_ui),
        limit: grid.profit_stop_limit_price_for_ui,
        delay: grid.profitStopDelay,
        sellModel: grid.profit_stop_sell_model,
      }
    : {
        type: grid.loss_stop_type,
        level: Number(grid.stop_for_ui),
        limit: grid.loss_stop_limit_price_for_ui,
        // Only neutral grids have a second stop-loss, which is always a price.
        upper: { price: grid.stopHighForUI, limit: grid.loss_stop_limit_high_price_for_ui },
        delay: grid.lossStopDelay,
        sellModel: grid.loss_stop_sell_model,
      };

/** Empty for 0, which means that there is no stop. `StopDraft.isLoss` has the sign. */
const unsignedText = (value: number) => (value ? new SafeDecimal(value).abs().toFixed() : '');

/** The record can contain the limit of an earlier stop: only the stop type says whether it applies. */
const draftLevelOf = (type: GridStopType, fieldValue: number, limit: number | string) => {
  const closesWithLimitOrder = isPriceStop(type) && closeOrderTypes[type] === 'limit' && Number(limit) > 0;
  return {
    value: unsignedText(fieldValue),
    closesAt: closesWithLimitOrder ? ('limit' as const) : ('market' as const),
    limit: closesWithLimitOrder ? unsignedText(Number(limit)) : '',
  };
};

/** Converts the current stop of a grid into a draft for its sheet. Empty if the type of the stop is unknown. */
export const currentStopDraft = (grid: FuturesGridOrder, side: StopSide): StopDraft => {
  const { type, level, limit, upper, delay, sellModel } = currentStopOf(grid, side);
  const empty = emptyDraft(side);
  if (type === 'unknown') return empty;
  const high = upper ? draftLevelOf(type, Number(upper.price), upper.limit) : empty.high;
  const hasStop = Boolean(level || high.value);
  const knownSellModel = Object.values(StopSellModel).find((model) => model === sellModel);
  return {
    ...empty,
    kind: isPriceStop(type) ? GridStopType.price : type,
    // In the record, ratios are fractions; the field of the sheet has percentages.
    level: draftLevelOf(type, stopLevelFieldValue(type, level).toNumber(), limit),
    high,
    isLoss: level ? level < 0 : empty.isLoss,
    isDelayed: delay !== undefined,
    delay: delay === undefined ? '' : String(delay),
    // Undefined keeps the coin of an existing stop if the app doesn't know it. Only a new stop starts with the default.
    sellModel: hasStop ? knownSellModel : (knownSellModel ?? empty.sellModel),
  };
};
