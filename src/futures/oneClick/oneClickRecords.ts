import { map, type Observable } from 'rxjs';
import { fetchOrderIncomes, queryTransferRecordV2 } from '@/bot/detail/records/recordRequests';
import { usePagedList } from '@/component/list/usePagedList';
import { OneClickTerms, type PositionRecordType } from '@/futures/terms/oneClick';
import {
  type Data,
  decimalTextField,
  defineRecord,
  enumValue,
  id as idField,
  text,
  time,
  toOptionalText,
} from '@/network/answer/fields';
import type { ListPage } from '@/network/query/ListPage';
import { omitEmptyFields } from '@/network/request/requests';
import { OneClickAPI, readPage } from './OneClickAPI';
import { oneClickType } from './OneClickOrder';

// A one-click position is a futures position that the server manages as a single order with its own margin. Its page lists the
// changes of its size, its funding fees, and the margin that the user has added or withdrawn.

/** Records of a one-click position, latest first. `id`: its `hm_order_id`. `name`: tells the lists apart in the cache. */
const useRecordPages = <Item>(
  [id, name]: [id: string, name: string],
  fetchPage: (token?: string) => Observable<ListPage<Data>>,
  parse: (record: Data) => Item,
) =>
  usePagedList<Item>({
    key: ['oneClickRecords', id, name],
    queryFn: (token) => fetchPage(token).pipe(map(({ rows, next }) => ({ rows: rows.map(parse), next }))),
  });

/**
 * A change of the position's size. Quantity and fee are totals of its trades, the price is their average. Coin-margined positions
 * have quantities in dollars and inverted prices, as the server sends them: views convert both.
 */
export interface PositionStep {
  type: PositionRecordType | 'unknown';
  /** Only for additions: "FAILED" and "PART_SUCCESS" are complete and partial failures. */
  status?: string;
  time: number;
  quantity?: string;
  price?: string;
  fee?: string;
  /** Profit of a closed part, after the fee. */
  profit?: string;
}

const toStep: (record: Data) => PositionStep = defineRecord({
  type: enumValue(OneClickTerms.PositionRecordType),
  status: { read: (status: unknown) => toOptionalText(status)?.toUpperCase() },
  time: time('create_time'),
  quantity: text(),
  price: text(),
  fee: text(),
  profit: text(),
});

export const usePositionSteps = (id: string) =>
  useRecordPages([id, 'steps'], (token) => OneClickAPI.positionRecords(id, token), toStep);

/** A payment into a position. Negative if money left it, such as a charged fee or withdrawn margin. */
export interface MoneyRecord {
  time: number;
  /** "NaN" if missing. */
  amount: string;
  /** Empty if missing. */
  coin: string;
}

const toFunding: (record: Data) => MoneyRecord = defineRecord({
  time: time('timestamp'),
  amount: decimalTextField(),
  // Reads any text, not only ids: empty if missing.
  coin: idField(),
});

export const useFundingFees = (id: string) =>
  useRecordPages(
    [id, 'funding'],
    (token) => fetchOrderIncomes(id, oneClickType, token).pipe(map(readPage)),
    toFunding,
  );

const parseTransfer = defineRecord({
  time: time('create_time'),
  amount: decimalTextField(),
  coin: idField(),
});
/** Adds the sign to the amount: the server sends a direction instead. */
const toMarginRecord = (record: Data): MoneyRecord => {
  const transfer = parseTransfer(record);
  return { ...transfer, amount: `${record.direction === 'out' ? '-' : ''}${transfer.amount}` };
};

/** Margin that the user has added or withdrawn. */
export const useMarginMoves = (id: string) =>
  useRecordPages(
    [id, 'margin'],
    (page_token) =>
      queryTransferRecordV2({
        orderId: id,
        orderType: oneClickType,
        ...omitEmptyFields({ type: 'margin', page_token }),
      }).pipe(map(({ orders, nextPageToken }) => ({ rows: orders, next: nextPageToken ?? undefined }))),
    toMarginRecord,
  );
