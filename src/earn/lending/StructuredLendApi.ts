import { map, type Observable } from 'rxjs';
import { named } from '@/network/named';
import {
  amounts,
  type Data,
  defineRecord,
  flag,
  list,
  recordsOf,
  textOf,
  texts,
} from '@/trade_api/orders/fields';
import type { Fields } from '@/trade_api/requests';
import { earnService, pageSize } from '../requests/olderService';

export const SLendPermissionStatus = named('ACCEPTED', 'REJECTED');

/** What has become of a request for a loan. */
export const SLendInvestStatus = named('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED');
export type SLendInvestStatus = keyof typeof SLendInvestStatus;

/** How a loan that was paid out comes to its end. */
export const SLendSettleStatus = named(
  'UNSETTLED',
  'SETTLING',
  'PAID',
  'DEFAULT',
  'CLOSEOUT_SETTLING',
  'CLOSEOUT_PAID',
);
export type SLendSettleStatus = keyof typeof SLendSettleStatus;

/** A state of which this version knows nothing is none. */
const stateOf = <Name extends string>(names: Record<string, Name>) => ({
  read: (value: unknown) => Object.values(names).find((name) => name === value),
});

const toTransaction = defineRecord({ ...texts('type', 'coin', 'amount', 'price'), ...amounts('time') });
export type SLendTransaction = ReturnType<typeof toTransaction>;

const toOrder = defineRecord({
  order_id: { read: String },
  investment_state: stateOf(SLendInvestStatus),
  settle_state: stateOf(SLendSettleStatus),
  /** The coin that stands for the loan. */
  ...texts('coin', 'amount'),
  ...texts('loan_coin', 'loan_amount', 'apr', 'interest', 'penalty'),
  /** What ends the loan now, and what its user gets for that. */
  ...texts('repay_amount', 'return_coin', 'return_amount'),
  /** Where the coin is sold. */
  ...texts('closeout_price'),
  /** At its end the loan is paid back from the user's balance. */
  auto_repay: flag(),
  ...amounts('create_time', 'end_time', 'repay_until', 'collect_time'),
  transactions: list(toTransaction),
});
export type SLendOrder = ReturnType<typeof toOrder>;

export interface SLendOrderPage {
  orders: SLendOrder[];
  next?: string;
}
const toPage = ({ records, next_page_token }: Data): SLendOrderPage => ({
  orders: recordsOf(records).map(toOrder),
  next: textOf(next_page_token),
});

const toProduct = defineRecord({
  product_id: { read: String },
  ...texts('base', 'quote', 'apr', 'min_amount', 'max_amount', 'price'),
  ...amounts('term_days'),
});
export type SLendProduct = ReturnType<typeof toProduct>;
const toModeRule = defineRecord(texts('mode', 'loan_ratio', 'closeout_ratio'));

export interface SLendOffers {
  products: SLendProduct[];
  /** How much of a coin's value is lent, and may be owed. */
  modeRules: ReturnType<typeof toModeRule>[];
}
const toOffers = ({ products, mode_rules }: Data): SLendOffers => ({
  products: recordsOf(products).map(toProduct),
  modeRules: recordsOf(mode_rules).map(toModeRule),
});

const { ask, send } = earnService('structured_lend');
const pageOf = (path: string, limit: number, page_token?: string): Observable<SLendOrderPage> =>
  ask<Data>(path, { limit, page_token }).pipe(map(toPage));

/** Dollars that are lent on coins. */
export const StructuredLendApi = {
  getPermission: () => ask<{ status?: string }>('application/'),
  getSupportCoins: () => ask<{ coins?: string[] }>('coins/'),
  getProducts: (base: string) => ask<Data>('products/', { base }).pipe(map(toOffers)),
  getProductById: (query: Fields & { product_id: string }) =>
    ask<Data>('product/', query).pipe(map(toProduct)),
  /** Names a new order before it is sent. */
  getSLendSqNum: () => ask<Data>('invest/seq_number/'),
  createSLendOrder: (order: Fields, once?: string) => send<Data>('invest/', order, once),
  getOrderStatusById: (order_id: string) => ask<Data>('invest/', { order_id }).pipe(map(toOrder)),
  getRunningSLendOrders: (limit = pageSize, page_token?: string) =>
    pageOf('invest/records/', limit, page_token),
  getHistorySLendOrders: (limit = pageSize, page_token?: string) =>
    pageOf('invest/paids/', limit, page_token),
  // The service knows this one without a slash at its end.
  close: (order_id: string, once?: string) => send<Data>('invest/close', { order_id }, once),
  collect: (order_id: string, once?: string) => send<Data>('invest/collect/', { order_id }, once),
  repay: (order_id: string, once?: string) => send<Data>('invest/manual_repay/', { order_id }, once),
};
