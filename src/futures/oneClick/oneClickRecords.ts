import { map, type Observable } from 'rxjs';
import { fetchOrderIncomes, queryTransferRecordV2 } from '@/bot/detail/records/recordRequests';
import { usePagedList } from '@/component/list/usePagedList';
import type { FuturesPage } from '@/futures/requests';
import { OneClickTerms, type PositionRecordType } from '@/futures/terms/oneClick';
import {
  type Data,
  defineRecord,
  enumValue,
  figureText,
  id as idField,
  text,
  textOf,
  time,
} from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { OneClickAPI, readPage } from './OneClickAPI';
import { oneClickType } from './OneClickPosition';

/** What has happened to a one-click position, the latest first, page by page. */
const useRecordPages = <Item>(
  [id, name]: [id: string, name: string],
  ask: (token?: string) => Observable<FuturesPage<Data>>,
  read: (record: Data) => Item,
) =>
  usePagedList<Item>({
    key: ['oneClickRecords', id, name],
    ask: (token) => ask(token).pipe(map(({ rows, next }) => ({ rows: rows.map(read), next }))),
  });

/** A step by which a position has come to what it is. Quantity, price and fee are those of its trades together. */
export interface PositionStep {
  type: PositionRecordType | 'unknown';
  /** Of an addition: it can fail, also in part. */
  status?: string;
  time: number;
  quantity?: string;
  price?: string;
  fee?: string;
  /** What a closed part has brought, less the fee. */
  profit?: string;
}

const toStep: (record: Data) => PositionStep = defineRecord({
  type: enumValue(OneClickTerms.PositionRecordType),
  status: { read: (status: unknown) => textOf(status)?.toUpperCase() },
  time: time('create_time'),
  quantity: text(),
  price: text(),
  fee: text(),
  profit: text(),
});

export const usePositionSteps = (id: string) =>
  useRecordPages([id, 'steps'], (token) => OneClickAPI.positionRecords(id, token), toStep);

/** Money that has come to a position, or below 0 has left it. */
export interface MoneyRecord {
  time: number;
  amount: string;
  coin: string;
}

const toFunding: (record: Data) => MoneyRecord = defineRecord({
  time: time('timestamp'),
  amount: figureText(),
  coin: idField(),
});

export const useFundingFees = (id: string) =>
  useRecordPages(
    [id, 'funding'],
    (token) => fetchOrderIncomes(id, oneClickType, token).pipe(map(readPage)),
    toFunding,
  );

const toMargin = (record: Data): MoneyRecord => {
  const moved = readMove(record);
  return { ...moved, amount: `${record.direction === 'out' ? '-' : ''}${moved.amount}` };
};
const readMove = defineRecord({ time: time('create_time'), amount: figureText(), coin: idField() });

/** The margin that its user has moved under a position, and back. */
export const useMarginMoves = (id: string) =>
  useRecordPages(
    [id, 'margin'],
    (page_token) =>
      queryTransferRecordV2({
        orderId: id,
        orderType: oneClickType,
        ...omitEmptyFields({ type: 'margin', page_token }),
      }).pipe(map(({ orders, nextPageToken }) => ({ rows: orders, next: nextPageToken ?? undefined }))),
    toMargin,
  );
