import { map, type Observable } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { fetchOrderIncomes, queryTransferRecordV2 } from '@/trade_api/bots/botRecords';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { oneClickType } from './OneClickPosition';
import { OneClickAPI } from './OneClickAPI';
import { OneClickTerms, type PositionRecordType } from '../terms/oneClick';

interface Page {
  results: Data[];
  next?: string;
}

/** What has happened to a one-click position, the latest first, page by page. */
const useRecordPages = <Item>(
  [id, name]: [id: string, name: string],
  ask: (token?: string) => Observable<Page>,
  read: (record: Data) => Item,
) =>
  usePagedList<Item>({
    key: ['oneClickRecords', id, name],
    ask: (token) => ask(token).pipe(map(({ results, next }) => ({ rows: results.map(read), next }))),
  });

const toPage = ({ results, next_page_token }: Data): Page => ({
  results: recordsOf(results),
  next: textOf(next_page_token),
});

const kinds = Object.values(OneClickTerms.PositionRecordType);

/** A step by which a position has come to what it is. Quantity, price and fee are those of its trades together. */
export interface PositionStep {
  type?: PositionRecordType;
  /** Of an addition: it can fail, also in part. */
  status?: string;
  time: number;
  quantity?: string;
  price?: string;
  fee?: string;
  /** What a closed part has brought, less the fee. */
  profit?: string;
}

const toStep = (record: Data): PositionStep => ({
  type: kinds.find((kind) => kind === record.type),
  status: textOf(record.status)?.toUpperCase(),
  time: numberOf(record.create_time),
  quantity: textOf(record.quantity),
  price: textOf(record.price),
  fee: textOf(record.fee),
  profit: textOf(record.profit),
});

export const usePositionSteps = (id: string) =>
  useRecordPages([id, 'steps'], (token) => OneClickAPI.positionRecords(id, token).pipe(map(toPage)), toStep);

/** Money that has come to a position, or below 0 has left it. */
export interface MoneyRecord {
  time: number;
  amount: string;
  coin: string;
}

const toFunding = ({ timestamp, amount, coin }: Data): MoneyRecord => ({
  time: numberOf(timestamp),
  amount: textOf(amount) ?? '0',
  coin: String(coin),
});

export const useFundingFees = (id: string) =>
  useRecordPages(
    [id, 'funding'],
    (token) => fetchOrderIncomes(id, oneClickType, token).pipe(map(toPage)),
    toFunding,
  );

const toMargin = ({ create_time, direction, amount, coin }: Data): MoneyRecord => ({
  time: numberOf(create_time),
  amount: `${direction === 'out' ? '-' : ''}${textOf(amount) ?? '0'}`,
  coin: String(coin),
});

/** The margin that its user has moved under a position, and back. */
export const useMarginMoves = (id: string) =>
  useRecordPages(
    [id, 'margin'],
    (page_token) =>
      queryTransferRecordV2({
        orderId: id,
        orderType: oneClickType,
        ...given({ type: 'margin', page_token }),
      }).pipe(map(({ orders, nextPageToken }) => ({ results: orders, next: nextPageToken ?? undefined }))),
    toMargin,
  );
