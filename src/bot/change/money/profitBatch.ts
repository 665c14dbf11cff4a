import { map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import { displayedPairOf, displaySettingsOf } from '@/bot/read/displayedPair';
import { displayOf } from '@/market/pair/displayOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';

/** Groups of grids whose profits are withdrawn together. `kindOf(type).profitWithdrawalBatch` is the group of a bot type. */
export const ProfitBatchExtractorType = {
  ALL: 'ALL',
  FUTURE_GRID: 'FUTURE_GRID',
  SPOT_GRID: 'SPOT_GRID',
} as const;
export type ProfitBatchExtractorType = keyof typeof ProfitBatchExtractorType;

/**
 * Adds the names of the pair to a record, and for futures grids also the display settings `mode` and `customType`.
 *
 * A coin-margined grid trades "USDT.PERP/BTC", but the app displays it inverted, as BTC/USDT. So there are fields for two pairs:
 * `base` and `quote` are those of the traded pair, and the fields with `ForUI` those of the displayed one. Fields with `Display`
 * are names to show, such as "BTC" for the code "BTC.PERP".
 */
const withNames = (record: Data) => {
  const tradedPair = { base: String(record.base), quote: String(record.quote) };
  const tradedNames = displayOf(tradedPair.base, tradedPair.quote);
  const hm_order_data: Data = toRecordOrEmpty(record.hm_order_data);
  const isFuturesGrid = kindOf(record.hm_order_type)?.profitWithdrawalBatch === 'FUTURE_GRID';
  const displaySettings = isFuturesGrid ? displaySettingsOf(hm_order_data, tradedPair) : undefined;
  const mode = displaySettings?.mode ?? GridFuturesMode.normal;
  const displayedPair = displayedPairOf(tradedPair.base, tradedPair.quote, mode);
  const displayedNames =
    mode === GridFuturesMode.coin_m
      ? { base: tradedNames.quoteDisplay, quote: tradedNames.baseDisplay }
      : { base: tradedNames.baseDisplay, quote: tradedNames.quoteDisplay };
  return {
    ...record,
    ...displaySettings,
    hm_order_id: String(record.hm_order_id),
    hm_order_type: String(record.hm_order_type),
    hm_order_data,
    ...tradedPair,
    baseDisplay: tradedNames.baseDisplay,
    quoteDisplay: tradedNames.quoteDisplay,
    baseForUI: displayedPair.base,
    quoteForUI: displayedPair.quote,
    baseDisplayForUI: displayedNames.base,
    quoteDisplayForUI: displayedNames.quote,
  };
};
export type ProfitOrder = ReturnType<typeof withNames>;

const url = () => `${hosts().tradingBotApiHost}/orders/grid_profit/`;

/** Withdraws the profit of several grids at once. */
export const ProfitBatchExtractor = {
  ProfitBatchExtractorType,
  /** `types`: bot types. Returns grids of all types by default. */
  getProfitOrderList: (types: readonly string[] = []): Observable<ProfitOrder[]> =>
    sendQuery(url(), { hm_order_types: types.join(',') }).pipe(
      map((response) => toRecordList(toRecordOrEmpty(response).results).map(withNames)),
    ),
  /** `orders`: the `hm_order_id` and `hm_order_type` of each grid. */
  requestBatchProfitExtraction: (orders: readonly Data[], requestId?: string) =>
    sendChange(url(), { order_list: orders }, { once: requestId }),
};
