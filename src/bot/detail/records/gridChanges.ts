import { map, type Observable } from 'rxjs';
import { usesNewerService } from '@/bot/kinds/botPaths';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { GridAdjustPositionType } from '@/bot/terms';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { type RecordPage, toPage } from './recordPage';
import { queryGridPositionRecordList, queryGridPositionRecordListV2 } from './recordRequests';

/**
 * A change of a spot grid, such as an added investment or new settings. Amounts are decimal texts, "NaN" if unknown, and negative
 * for withdrawals. The server records the closing of a grid in the same fields, but with other meanings.
 */
export interface GridChange {
  type: string;
  /** Milliseconds. */
  time: number;
  /** The investment added or withdrawn, in `investCoin`. For a closing: "1" if the grid has sold its coins. */
  invested: string;
  /** Coin of `invested`. For a closing: what the coins were sold for, as a `BotOrderCloseModel` such as "TO_USDT". */
  investCoin: string;
  /** Change of the grid's balance in its two coins, see also `isWhole`. */
  baseAmount: string;
  quoteAmount: string;
  /** For a closing: base coins that the user got. Otherwise 0. */
  amount: string;
  /** Why the grid was not changed, such as "per_volume_hit_amount_min". */
  error?: string;
  /**
   * Marks the entry of `withClosingEntry`, which replaces the server's one: its amounts are the grid's whole balance before any
   * coins were sold, and `invested` and `amount` aren't used.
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
