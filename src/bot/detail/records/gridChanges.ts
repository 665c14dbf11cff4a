import { map, type Observable } from 'rxjs';
import { usesNewerService } from '@/bot/kinds/botPaths';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { GridAdjustPositionType } from '@/bot/terms';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { type RecordPage, toPage } from './recordPage';
import { queryGridPositionRecordList, queryGridPositionRecordListV2 } from './recordRequests';

/**
 * An entry in the history of a spot grid: a change, such as an added investment or new settings, or its closing. Amounts are
 * decimal texts, "NaN" if unknown, and negative for withdrawals.
 *
 * The comments of the fields describe changes. In the server's entry for the closing, some fields have another meaning:
 * - `invested`: "1" if the grid has sold its coins
 * - `investCoin`: what the coins were sold for, as a `BotOrderCloseModel` such as "TO_USDT"
 * - `amount`: base coins that the user got
 */
export interface GridChange {
  type: string;
  /** Milliseconds. */
  time: number;
  /** The investment added or withdrawn, in `investCoin`. */
  invested: string;
  investCoin: string;
  /** Change of the grid's balance in its two coins. */
  baseAmount: string;
  quoteAmount: string;
  /** 0, except for a closing. */
  amount: string;
  /** Why the grid was not changed, such as "per_volume_hit_amount_min". */
  error?: string;
  /**
   * Marks a closing that was read from the record of the grid instead (`withClosingEntry`): `baseAmount` and `quoteAmount` are the
   * grid's whole balance before any coins were sold, and `invested` and `amount` aren't used.
   */
  isWhole?: boolean;
}
const toChange = (record: Data): GridChange => ({
  type: toOptionalText(record.type) ?? '',
  time: toTimestamp(record.create_time),
  invested: toDecimalText(record.invest_amount),
  investCoin: toOptionalText(record.invest_coin) ?? '',
  baseAmount: toDecimalText(record.base_amount),
  quoteAmount: toDecimalText(record.quote_amount),
  amount: toDecimalText(record.amount),
  error: toOptionalText(record.error),
});

export const gridChanges = (
  { id, orderType }: ExchangeOrder,
  next_page_token?: string,
): Observable<RecordPage<GridChange>> =>
  // Only the newer service returns pages.
  usesNewerService('gridSettings', orderType)
    ? queryGridPositionRecordListV2({ orderId: id, orderType, next_page_token }).pipe(map(toPage(toChange)))
    : queryGridPositionRecordList(id, orderType).pipe(map((list) => ({ records: list.map(toChange) })));

/**
 * The closing of a grid, read from its own record. Undefined for running and older grids, and if the record doesn't say what was
 * sold.
 */
const closingEntryOf = (bot: ExchangeOrder): GridChange | undefined => {
  const { isRunning, closeTimestamp: time } = bot;
  const grid = gridSinceV4(bot);
  if (isRunning || !time || !grid) return undefined;
  const { base_amount_before_sell: base, quote_amount_before_sell: quote, close_sell_model } = grid;
  if (!Number.isFinite(base) || !Number.isFinite(quote) || close_sell_model === 'unknown') return undefined;
  return {
    type: GridAdjustPositionType.close,
    time,
    invested: '0',
    investCoin: close_sell_model,
    baseAmount: String(base),
    quoteAmount: String(quote),
    amount: '0',
    isWhole: true,
  };
};

/** Adds the closing as the first entry, replacing the server's one. */
export const withClosingEntry = (
  changes: readonly GridChange[],
  bot: ExchangeOrder,
): readonly GridChange[] => {
  const closing = closingEntryOf(bot);
  if (!closing) return changes;
  return [closing, ...changes.filter(({ type }) => type !== GridAdjustPositionType.close)];
};
