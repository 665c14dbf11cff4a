import { map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import { displayedPairOf, displaySettingsOf } from '@/bot/read/displayedPair';
import { displayOf } from '@/market/pair/displayOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';

/** Groups of grids whose profits are withdrawn together. `kindOf(type).profitBatch` is the group of a bot type. */
export const ProfitBatchExtractorType = {
  ALL: 'ALL',
  FUTURE_GRID: 'FUTURE_GRID',
  SPOT_GRID: 'SPOT_GRID',
} as const;
export type ProfitBatchExtractorType = keyof typeof ProfitBatchExtractorType;

/**
 * Adds the names of the pair. A coin-margined grid trades "USDT.PERP/BTC", but the app displays BTC/USDT:
 * - `base` and `quote` are the codes of the traded pair, `baseDisplay` and `quoteDisplay` its names
 * - `baseForUI` and `quoteForUI` are the codes of the displayed pair, `baseDisplayForUI` and `quoteDisplayForUI` its names
 */
const withNames = (record: Data) => {
  const [base, quote] = [String(record.base), String(record.quote)];
  const names = displayOf(base, quote);
  const hm_order_data: Data = toRecordOrEmpty(record.hm_order_data);
  const { profitBatch } = kindOf(record.hm_order_type) ?? {};
  const displaySettings =
    profitBatch === 'FUTURE_GRID' ? displaySettingsOf(hm_order_data, { base, quote }) : undefined;
  const isInverted = displaySettings?.mode === GridFuturesMode.coin_m;
  const displayedPair = displayedPairOf(base, quote, displaySettings?.mode ?? GridFuturesMode.normal);
  const [baseDisplayForUI, quoteDisplayForUI] = isInverted
    ? [names.quoteDisplay, names.baseDisplay]
    : [names.baseDisplay, names.quoteDisplay];
  return {
    ...record,
    ...displaySettings,
    hm_order_id: String(record.hm_order_id),
    hm_order_type: String(record.hm_order_type),
    hm_order_data,
    base,
    quote,
    baseDisplay: names.baseDisplay,
    quoteDisplay: names.quoteDisplay,
    baseForUI: displayedPair.base,
    quoteForUI: displayedPair.quote,
    baseDisplayForUI,
    quoteDisplayForUI,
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
