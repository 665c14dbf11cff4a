import { EMPTY, expand, find, map, type Observable, take } from 'rxjs';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { botUrl } from '@/bot/kinds/botPaths';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  type Data,
  toDecimalText,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';

/** Changes of a bot, latest first. `type`: type of the bot, such as "future_grid_v4". */
export const adjustRecordListAPI = (
  id: string,
  type: string,
  page_token?: string,
  limit = 10,
): Observable<unknown> =>
  sendQuery(
    botUrl('adjustmentPages', type, `${id}/adjust_record_list/`),
    omitEmptyFields({ limit, page_token }),
  );

/**
 * A change of a futures grid. Investment and margin are what it added, in the quote coin, and negative if it removed them.
 * Missing numbers are "NaN". Prices are those that the exchange trades at. Pages show the inverted price for coin-margined grids.
 */
export interface AdjustRecord {
  /** Type of the change: an `AdjustParamsType`. */
  type: string;
  /** "success"; all other values count as a failure. */
  status: string;
  /** Milliseconds. */
  create_time: number;
  quote_investment: string;
  extra_margin: string;
  /** Bought minus sold quantity of the base coin. */
  base_amount: string;
  avg_price: string;
  /** New range, if it was changed. */
  top?: string;
  bottom?: string;
  /** Number of grids. */
  row?: string;
  /** Side of a hedge. */
  trend?: string;
  /** Reason of a failure. */
  reason?: string;
}
const toAdjustRecord = (record: Data): AdjustRecord => {
  const text = (name: string) => toOptionalText(record[name]);
  return {
    type: text('type') ?? '',
    status: text('status') ?? '',
    create_time: toTimestamp(record.create_time),
    quote_investment: toDecimalText(record.quote_investment),
    // Omitted if the change didn't affect it.
    extra_margin: text('extra_margin') ?? '0',
    base_amount: toDecimalText(record.base_amount),
    avg_price: toDecimalText(record.avg_price),
    top: text('top'),
    bottom: text('bottom'),
    row: text('row'),
    trend: text('trend'),
    reason: text('reason'),
  };
};

const idOfAdjustment = ({ create_time, type, trend }: AdjustRecord) => `${create_time}/${type}/${trend}`;

export const useAdjustRecordList = (id: string, type: string, isVisible = true) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['adjust'],
    queryFn: (token) => adjustRecordListAPI(id, type, token).pipe(map(toPage(toAdjustRecord))),
    idOf: idOfAdjustment,
  });

/** Limits the search for the oldest change. Enough for the history of any bot. */
const maxPages = 20;

/**
 * Initial position of a futures grid, or of one side of a hedge. As it is the oldest change, this requests one page after the other
 * until a page contains it. Null if none does.
 */
export const openingOf = (
  { id, orderType }: ExchangeOrder,
  side?: HedgeSide,
): ServerQuery<AdjustRecord | null> => ({
  key: ['botOpening', id, side],
  queryFn: () =>
    adjustRecordListAPI(id, orderType, undefined, 100).pipe(
      expand((page) => {
        const nextToken = toPageCursor(toRecordOrEmpty(page).next_page_token);
        return nextToken ? adjustRecordListAPI(id, orderType, nextToken, 100) : EMPTY;
      }),
      take(maxPages),
      map((page) =>
        toRecordList(toRecordOrEmpty(page).results).find(
          ({ type, trend }) => type === AdjustParamsType.open && (!side || trend === side),
        ),
      ),
      find((record) => record !== undefined),
      map((record) => (record ? toAdjustRecord(record) : null)),
    ),
  staleTime: hour,
});
