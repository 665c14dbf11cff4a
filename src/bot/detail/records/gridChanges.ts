import { map, type Observable } from 'rxjs';
import { usesNewerService } from '@/bot/kinds/botPaths';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { GridAdjustPositionType } from '@/bot/terms';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type RecordPage, toPage } from './recordPage';
import { queryGridPositionRecordList, queryGridPositionRecordListV2 } from './recordRequests';

// The history of a spot grid lists its changes, and finally its closing. Amounts are decimal texts, and "NaN" if unknown.

/** A change of a running grid, such as an added investment or new settings. Amounts are negative for withdrawals. */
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
  /** Why the grid was not changed, such as "per_volume_hit_amount_min". */
  error?: string;
}

/** The closing of a grid: for newer grids from the grid's own record, for older ones from the server's list of changes. */
export interface GridClosing {
  type: typeof GridAdjustPositionType.close;
  /** Milliseconds. */
  time: number;
  /** What the coins were sold for: a `BotOrderCloseModel`, such as "TO_USDT". */
  closeMode: string;
  /** Amounts in the grid's two coins: the sold ones if `payout` is set, otherwise the balance before any coins were sold. */
  baseAmount: string;
  quoteAmount: string;
  /** Only set if the closing comes from the server's list. */
  payout?: {
    /** False if the server only says that the balance was returned. */
    hasDetails: boolean;
    /** Base coins that were returned instead of sold. */
    returnedCoins: string;
  };
}

export type GridHistoryEntry = GridChange | GridClosing;

export const isClosingEntry = (entry: GridHistoryEntry): entry is GridClosing =>
  entry.type === GridAdjustPositionType.close;

/** Converts an entry of the server's list. For a closing, `invest_amount`, `invest_coin` and `amount` have other meanings. */
const toEntry = (record: Data): GridHistoryEntry => {
  const type = toOptionalText(record.type) ?? '';
  const commonFields = {
    time: toTimestamp(record.create_time),
    baseAmount: toDecimalText(record.base_amount),
    quoteAmount: toDecimalText(record.quote_amount),
  };
  const investAmount = toDecimalText(record.invest_amount);
  const investCoin = toOptionalText(record.invest_coin) ?? '';
  if (type === GridAdjustPositionType.close)
    return {
      ...commonFields,
      type,
      closeMode: investCoin,
      payout: {
        hasDetails: new SafeDecimal(investAmount).equals(1),
        returnedCoins: toDecimalText(record.amount),
      },
    };
  return { ...commonFields, type, invested: investAmount, investCoin, error: toOptionalText(record.error) };
};

export const gridChanges = (
  { id, orderType }: ExchangeOrder,
  next_page_token?: string,
): Observable<RecordPage<GridHistoryEntry>> =>
  // Only the newer service returns pages.
  usesNewerService('gridSettings', orderType)
    ? queryGridPositionRecordListV2({ orderId: id, orderType, next_page_token }).pipe(map(toPage(toEntry)))
    : queryGridPositionRecordList(id, orderType).pipe(map((list) => ({ records: list.map(toEntry) })));

/**
 * The closing of a grid, read from its own record. Undefined for running and older grids, and if the record doesn't say what was
 * sold.
 */
const closingOf = (bot: ExchangeOrder): GridClosing | undefined => {
  const { isRunning, closeTimestamp: time } = bot;
  const grid = gridSinceV4(bot);
  if (isRunning || !time || !grid) return undefined;
  const { base_amount_before_sell: base, quote_amount_before_sell: quote, close_sell_model } = grid;
  if (!Number.isFinite(base) || !Number.isFinite(quote) || close_sell_model === 'unknown') return undefined;
  return {
    type: GridAdjustPositionType.close,
    time,
    closeMode: close_sell_model,
    baseAmount: String(base),
    quoteAmount: String(quote),
  };
};

/** Adds the closing of a newer grid as the first entry, replacing the server's one. */
export const withClosing = (
  entries: readonly GridHistoryEntry[],
  bot: ExchangeOrder,
): readonly GridHistoryEntry[] => {
  const closing = closingOf(bot);
  return closing ? [closing, ...entries.filter((entry) => !isClosingEntry(entry))] : entries;
};
