/*
 * Loads one position's margin transfers page by page from the cashflow records, turning each row
 * into a typed `Transfer`.
 */
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { queryFutures, readPage } from '@/futures/requests';
import { type Data, decimalTextField, defineRecord, id, time } from '@/network/answer/fields';

interface Transfer {
  time: number;
  coin: string;
  amount: string;
}

/**
 * Only `time` needs the server's name, `timestamp`; the other fields are read under their own.
 */
const toTransfer: (row: Data) => Transfer = defineRecord({
  time: time('timestamp'),
  coin: id(),
  amount: decimalTextField(),
});

/** Margin that the user has added to an isolated position, negative if withdrawn. */
export const useMarginTransfers = (position_id: string, isActive: boolean) =>
  usePagedList({
    key: ['futuresMarginTransfers', position_id],
    // The cursor picks the page and stays out of the key, since all pages form one list.
    queryFn: (page_cursor) =>
      queryFutures('/trade/cashflow', { position_id, filter_type: 'transfer', page_cursor }).pipe(
        map(readPage('cashflows', toTransfer)),
      ),
    enabled: isActive,
  });
