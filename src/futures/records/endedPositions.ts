import { useEffect } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { queryFutures, readPage } from '@/futures/requests';
import {
  type Data,
  decimalTextField,
  defineRecord,
  enumValue,
  flag,
  id as idField,
  nested,
  text,
  time,
  toOptionalText,
} from '@/network/answer/fields';

export interface TimeRange {
  startTime?: number;
  endTime?: number;
}

/** First time with records of ended positions: 26 January 2024, 11:19:40 UTC. */
const firstRecordTime = 1_706_267_980_818;

/** A position that has ended. Amounts and prices are decimal strings. */
export interface EndedPosition {
  position_id: string;
  symbol: string;
  position_side: 'LONG' | 'SHORT' | 'unknown';
  /** "ISOLATED" or "CROSS". */
  isolated_mode: string;
  leverage?: string;
  /** Closed quantity. `avg_price` is the entry price. */
  qty?: string;
  avg_price?: string;
  close_avg_price?: string;
  /** Profit before fees and funding. */
  realized_pnl: string;
  /** The position was liquidated by the exchange. */
  isTakeover: boolean;
  /** Liquidated quantity and its value. */
  qty_liquidated?: string;
  amount_liquidated?: string;
  /** Liquidation price and fee, if the server returns them. */
  takeoverPrice?: string;
  liquidationFee?: string;
  created_time: number;
  /** When the position ended. */
  updated_time: number;
}

// Fields are read by their name in snake case. Pass the server's name where it differs, such as "isTakeover".
const toEnded: (row: Data) => EndedPosition = defineRecord({
  position_id: idField(),
  symbol: idField(),
  position_side: enumValue(['LONG', 'SHORT']),
  isolated_mode: idField(),
  leverage: text(),
  qty: text(),
  avg_price: text(),
  close_avg_price: text(),
  realized_pnl: decimalTextField(),
  isTakeover: flag('isTakeover'),
  qty_liquidated: text(),
  amount_liquidated: text(),
  takeoverPrice: text('takeoverPrice'),
  liquidationFee: nested(({ liquidationFee }) => toOptionalText(liquidationFee), 'summary'),
  created_time: time(),
  updated_time: time(),
});

interface HistoryFilter extends TimeRange {
  symbol?: string;
  limit?: number;
}

/** One page of ended positions, newest first. */
export const queryEndedPositions = (
  { symbol, limit = 20, startTime = firstRecordTime, endTime }: HistoryFilter,
  page_cursor?: string,
) =>
  queryFutures('/positions/history', {
    symbol,
    limit,
    page_cursor,
    start_time: Math.max(startTime, firstRecordTime),
    end_time: endTime,
  }).pipe(map(readPage('positions', toEnded)));

/** Ended positions, newest first. */
export const usePositionHistory = (filter: HistoryFilter = {}, active = true) => {
  const { symbol, limit = 20, startTime = firstRecordTime, endTime } = filter;
  return usePagedList({
    key: ['futuresPositionHistory', symbol, limit, startTime, endTime],
    queryFn: (page_cursor) => queryEndedPositions(filter, page_cursor),
    enabled: active,
  });
};

/**
 * Finds an ended position by loading pages of the history, as there is no request for a single one. `startTime`: any time before
 * its end. Undefined while the position is open or not found yet.
 */
export const useEndedPosition = (
  position_id: string,
  { symbol, startTime }: HistoryFilter,
  active = true,
) => {
  const { listData, hasMore, error, loadMore } = usePositionHistory({ symbol, startTime }, active);
  const endedPosition = listData?.find((ended) => ended.position_id === position_id);
  useEffect(() => {
    if (active && !endedPosition && hasMore && !error) loadMore();
  }, [active, endedPosition, hasMore, error, loadMore]);
  return endedPosition;
};
