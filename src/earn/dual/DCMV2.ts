import { map, type Observable, tap } from 'rxjs';
import { now } from '@/network/clock/now';
import { named } from '@/network/named';
import { askWithBody, type Fields, given, hosts, question } from '@/trade_api/requests';
import { forAll } from '../products/questions';
import { bothTokens, earnService } from '../requests/olderService';
import { guest } from '../requests/stakingService';
import { filterProduct } from './products/annualized';
import { parseDualOrder, parseStructureDualOrder } from './orders/orderRatio';
import type {
  DualCoinType,
  DualOrderRecord,
  DualPage,
  DualPrice,
  DualProduct,
  DualProductRecord,
  DualRedemption,
  StructuredOrder,
} from './terms';

const { ask, send } = earnService('dual');

/** The newer host answers some questions, too. */
const askAt = <Answer>(path: string, isV2: boolean): Observable<Answer> =>
  earnService('dual', isV2 ? 'FMHostV2' : 'FM_HOST').ask(path);

/** Guests may look, too: they ask without a key. */
const askForAll = <Answer>(path: string): Observable<Answer> =>
  forAll((isUser) => question<Answer>(`${hosts().FM_HOST}/dual/${path}`, {}, isUser ? bothTokens : guest));

const askLong = <Answer>(path: string, query: Fields): Observable<Answer> =>
  askWithBody(`${hosts().FM_HOST}/${path}`, given(query), bothTokens);

const listOf = <Row>(rows: unknown): Row[] => (Array.isArray(rows) ? rows : []);
const productsIn = ({ products }: { products?: DualProductRecord[] }): DualProduct[] =>
  listOf<DualProductRecord>(products).map((product) => filterProduct(product));

interface DualPair {
  base: string;
  quote: string;
  currency: string;
  dual_type: DualCoinType;
}
export interface ProductQuery extends DualPair {
  start_time?: number;
  timespan?: number;
  min_strike?: number;
  max_strike?: number;
}

/** Products of one coin, as they are offered together. */
export interface TakeProfitGroup extends Partial<DualPair> {
  smart_list?: DualProduct[];
}
interface GroupRecord extends Partial<DualPair> {
  smart_list?: DualProductRecord[];
}
const readGroups = (groups: unknown): TakeProfitGroup[] =>
  listOf<GroupRecord>(groups).map(({ smart_list, ...group }) =>
    smart_list ? { ...group, smart_list: smart_list.map((product) => filterProduct(product)) } : group,
  );

export interface DualShowGroup extends DualPair {
  sort: number;
}
/** A part of the list of hot products. */
export interface HotSection extends Partial<DualPair> {
  products?: DualProduct[];
}

/** How many investments have ended and wait to be collected: paid in the other coin, or in their own. */
interface UnpaidCounts {
  dual_currency_count: number;
  dual_base_count: number;
  dual_count: number;
}

const readPage =
  <From, To>(read: (row: From) => To) =>
  ({ has_more, next_token, records }: DualPage<From>): DualPage<To> => ({
    has_more,
    next_token,
    records: records.map(read),
  });

interface ActivityInvestment extends Omit<DualActivity, 'activity_type'>, DualPrice {
  escape_history: boolean;
  is_virtual_pro: boolean;
}

export const CommitRedeemStatus = named('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT');
export interface RedeemReply {
  status: keyof typeof CommitRedeemStatus;
  /** Of a decline: what it would pay now. */
  currentRefundInfo?: DualRedemption;
}
/** Whoever can't read the answer can't tell whether the investment has ended. */
export const readRedeemed = tap(({ status }: RedeemReply) => {
  if (!Object.hasOwn(CommitRedeemStatus, status)) throw new TypeError(`Redeemed: ${status}`);
});

/** The service of dual investments. */
export const DCMV2 = {
  queryTakeProfitProducts: () =>
    ask<{ groups?: GroupRecord[] }>('static/group/').pipe(map(({ groups }) => readGroups(groups))),
  queryTakeProfitProductsV2: () =>
    askAt<{ groups?: GroupRecord[]; show_return?: unknown }>('static/group/', true).pipe(
      map(({ groups, show_return }) => ({ groups: readGroups(groups), show_return: Boolean(show_return) })),
    ),
  queryDualShowGroup: (useV2 = false) =>
    askAt<{ list?: unknown }>('show/group/', useV2).pipe(map(({ list }) => listOf<DualShowGroup>(list))),
  getHotProductsList: (): Observable<HotSection[]> =>
    askForAll<(Partial<DualPair> & { products?: DualProductRecord[] })[]>('show/hot_table/').pipe(
      map((sections) =>
        listOf<(typeof sections)[number]>(sections).map(({ products, ...section }) => ({
          ...section,
          ...(products && { products: productsIn({ products }) }),
        })),
      ),
    ),
  /** With the rate of a first investment. */
  queryUltraHighAPRProducts: () =>
    ask<{ products?: DualProductRecord[] }>('activity/first_pro_list/').pipe(
      map((reply) => ({ ...reply, products: productsIn(reply) })),
    ),
  queryProductsV2: (query: ProductQuery) =>
    ask<{ products?: DualProductRecord[] }>('products/', { ...query }).pipe(map(productsIn)),
  /** What an activity lends money for. */
  queryVirtualProducts: (query: DualPair & { activity_type: string }) =>
    ask<{ products?: DualProductRecord[] }>('activity/products/', { ...query }).pipe(map(productsIn)),
  queryProductsV3: (query: Fields) =>
    ask<{ products?: DualProductRecord[] }>('products/search/', query).pipe(
      map((reply) => ({ products: productsIn(reply) })),
    ),
  queryProductPrice: (query: { base: string; product_ids: string; is_vip?: boolean }) =>
    ask<{ prices?: DualPrice[] }>('products/price/', query).pipe(
      map(({ prices }) => listOf<DualPrice>(prices)),
    ),

  queryInvestInfo: ({ base, client_dual_id }: { base: string; client_dual_id: string }) =>
    ask<DualOrderRecord>('invest/info/', { base, client_dual_id }).pipe(map(parseDualOrder)),
  /** What runs, and what waits to be collected. */
  queryInvestRecordsV2: (query: Fields) =>
    ask<DualPage<DualOrderRecord>>('invest/records/', { end_time: now(), ...query }).pipe(
      map(readPage(parseDualOrder)),
    ),
  queryInvestRecordsV2History: (query: Fields) =>
    askLong<DualPage<DualOrderRecord>>('dual/invest/paids/', query).pipe(map(readPage(parseDualOrder))),
  queryDaulStructuredRecords: (query: Fields) =>
    askLong<DualPage<StructuredOrder>>('structured/invest/records/', query).pipe(
      map(readPage(parseStructureDualOrder)),
    ),
  queryDaulStructureRecordsHistory: (query: Fields) =>
    askLong<DualPage<StructuredOrder>>('structured/invest/paids/', query).pipe(
      map(readPage(parseStructureDualOrder)),
    ),
  queryActivityRecordsHistory: (limit: number, page_token?: string) =>
    ask<DualPage<DualOrderRecord>>('activity/paids/', { limit, page_token }).pipe(
      map(readPage(parseDualOrder)),
    ),
  getUnpaidRecords: () =>
    ask<UnpaidCounts>('unpaid_records/').pipe(
      map((reply) => {
        const totalReceiveConversionCount = reply.dual_currency_count + reply.dual_base_count;
        return {
          ...reply,
          totalReceiveConversionCount,
          totalReceiveCount: totalReceiveConversionCount + reply.dual_count,
        };
      }),
    ),

  invest: (body: Fields, once?: string) => send<{ client_dual_id: string }>('invest/', body, once),
  /** Pays what an investment has become into the balance. */
  collect: (client_dual_id: string, once?: string) =>
    send<{ client_dual_id: string }>('invest/collect/', { client_dual_id }, once),
  /** Takes an investment back that is still being placed. */
  cancel: (client_dual_id: string, once?: string) =>
    send<unknown>('invest/cancel/', { client_dual_id }, once),
  redemption: (client_dual_id: string) => ask<DualRedemption>('redeem/info/', { client_dual_id }),
  /** Ends an investment early; refused where it pays less than the user has seen, unless that is all the same. */
  redeem: (
    request: { client_dual_id: string; redeem_amount: string; ignore_check_profit?: boolean },
    once?: string,
  ): Observable<RedeemReply> => send<RedeemReply>('redeem/', request, once).pipe(readRedeemed),
  /** Whether the activity that lends money is open where the user lives, and whether they have had their turn. */
  showActivity: () => ask<{ joined?: boolean; white_region?: boolean }>('activity/show/'),
  /** What is lent now, if anything is. */
  currentActivity: () =>
    ask<{ activity?: DualActivity & { coin: string } }>('activity/current/').pipe(
      map(({ activity }) => activity),
    ),
  investActivity: (investment: ActivityInvestment, once?: string) =>
    send<{ client_dual_id: string }>('activity/invest/', { ...investment }, once),
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, once?: string) =>
    send<unknown>('activity/end/', { activity_id, activity_type, client_dual_id }, once),
};

/** Lends the money for an investment, of which the user keeps what it earns. */
export interface DualActivity {
  activity_id: string;
  activity_type: string;
  activity_name: string;
  /** What is lent. */
  invest_amount: string;
}
