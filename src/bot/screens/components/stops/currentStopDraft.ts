import { GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { closeOrderTypes, stopLevelFieldValue } from '@/bot/grid/stopKinds';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { StopSellModel } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { emptyDraft, type StopDraft, type StopSide } from './stopDraft';

/** Empty for 0, which means that there is no stop. `StopDraft.isLoss` has the sign. */
const unsignedText = (value: number) => (value ? new SafeDecimal(value).abs().toFixed() : '');

/** The record can contain the limit of an earlier stop: only the stop type says whether it applies. */
const levelOf = (type: GridStopType, price: number | string, limit: number | string) => {
  const closesWithLimitOrder = isPriceStop(type) && closeOrderTypes[type] === 'limit' && Number(limit) > 0;
  return {
    value: unsignedText(Number(price)),
    closesAt: closesWithLimitOrder ? ('limit' as const) : ('market' as const),
    limit: closesWithLimitOrder ? unsignedText(Number(limit)) : '',
  };
};

/** Converts the current stop of a grid into a draft for its sheet. Empty if the type of the stop is unknown. */
export const currentStopDraft = (grid: FuturesGridOrder, side: StopSide): StopDraft => {
  const isProfit = side === 'tp';
  const type = isProfit ? grid.profit_stop_type : grid.loss_stop_type;
  // In these records, `trailing…` is the level of the take-profit, and `stop…` that of the stop-loss.
  const value = Number(isProfit ? grid.trailing_for_ui : grid.stop_for_ui);
  const delay = isProfit ? grid.profitStopDelay : grid.lossStopDelay;
  const empty = emptyDraft(side);
  if (type === 'unknown') return empty;
  // Only the stop-loss of a neutral grid has an upper level. It is always a price, so it needs no `stopLevelFieldValue`.
  const high = isProfit
    ? empty.high
    : levelOf(type, grid.stopHighForUI, grid.loss_stop_limit_high_price_for_ui);
  // The coin that is paid out after the stop: the quote coin or USDT.
  const sellModel = isProfit ? grid.profit_stop_sell_model : grid.loss_stop_sell_model;
  const knownSellModel = Object.values(StopSellModel).find((model) => model === sellModel);
  // A new stop starts with a default. For an existing one with an unknown payout coin, the default could silently change that coin,
  // so it stays undefined, which keeps the current setting.
  const defaultSellModel = value || high.value ? undefined : empty.sellModel;
  return {
    ...empty,
    kind: isPriceStop(type) ? GridStopType.price : type,
    // In the record, ratios are fractions; the field of the sheet has percentages.
    level: levelOf(
      type,
      stopLevelFieldValue(type, value).toNumber(),
      isProfit ? grid.profit_stop_limit_price_for_ui : grid.loss_stop_limit_price_for_ui,
    ),
    high,
    isLoss: value ? value < 0 : empty.isLoss,
    isDelayed: delay !== undefined,
    delay: delay === undefined ? '' : String(delay),
    sellModel: knownSellModel ?? defaultSellModel,
  };
};
