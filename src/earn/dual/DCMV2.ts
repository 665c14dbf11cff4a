import { map, type Observable } from 'rxjs';
import { forAll } from '@/earn/products/questions';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import { guest } from '@/earn/requests/stakingService';
import {
  cursorOf,
  type Data,
  dataOf,
  definePartialRecord,
  defineRecord,
  figures,
  figureText,
  flag,
  flagOf,
  id,
  idOf,
  numberOf,
  optional,
  recordsOf,
  requireList,
  text,
  textOf,
  toEnumValue,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { named } from '@/network/named';
import { askWithBody, createdAs, type Fields, given, hosts, question } from '@/network/request/ask';
import { malformedReplyError } from '@/network/request/reply';
import { readBot } from './bot/autoTerms';
import { parseDualOrder, parseStructureDualOrder } from './orders/orderRatio';
import { filterProduct } from './products/annualized';
import {
  type DualCoinType,
  type DualPage,
  type DualPrice,
  type DualProduct,
  type DualRedemption,
  readOrder,
  readPrices,
  readProducts,
  readRedemption,
  side,
} from './terms';

const { ask, send } = earnService('dual');

/** The newer host answers some questions, too. */
const askAt = (path: string, isV2: boolean) =>
  earnService('dual', isV2 ? 'FMHostV2' : 'FM_HOST')
    .ask(path)
    .pipe(map(dataOf));

/** Guests may look, too: they ask without a key. */
const askForAll = (path: string) =>
  forAll((isUser) => question(`${hosts().FM_HOST}/dual/${path}`, {}, isUser ? bothTokens : guest));

const askLong = (path: string, query: Fields) =>
  askWithBody(`${hosts().FM_HOST}/${path}`, given(query), bothTokens);

const productsIn = (products: unknown): DualProduct[] =>
  readProducts(products).map((product) => filterProduct(product));
export const promisedProducts = (answer: unknown) => productsIn(requireList(answer, 'products'));

export interface DualPair {
  base: string;
  quote: string;
  currency: string;
}
/** What is offered in a pair to those who have one of its coins. */
export interface DualGroup extends DualPair {
  dual_type: DualCoinType;
}
export interface ProductQuery extends DualGroup {
  start_time?: number;
  timespan?: number;
  min_strike?: number;
  max_strike?: number;
}

const readPair = definePartialRecord({ base: text(), quote: text(), currency: text(), dual_type: side() });

/** Products of one coin, as they are offered together. */
export interface TakeProfitGroup extends Partial<DualGroup> {
  smart_list?: DualProduct[];
}
export interface DualShowGroup extends Partial<DualGroup> {
  sort: number;
}
/** A part of the list of hot products. */
export interface HotSection extends Partial<DualGroup> {
  products?: DualProduct[];
}

/** What lacks a coin or its side is no group. */
export const isWhole = <Group extends Partial<DualGroup>>(group: Group): group is Group & DualGroup =>
  Boolean(group.base && group.quote && group.currency && group.dual_type);
/** A group as it was told, or as its products tell of themselves: one for each pair and side. */
const groupsOf = (
  group: Data,
  products: DualProduct[],
): (Partial<DualGroup> & { products: DualProduct[] })[] => {
  const pair = readPair(group);
  if (isWhole(pair) || !products.length) return [{ ...pair, products }];
  const keyOf = (one: DualGroup) => [one.base, one.quote, one.currency, one.dual_type].join(' ');
  return [...Map.groupBy(products, keyOf).values()].map((own) => ({ ...readPair(own[0]), products: own }));
};
const groupsIn = ({ groups }: Data): TakeProfitGroup[] =>
  recordsOf(groups).flatMap((group) =>
    groupsOf(group, productsIn(group.smart_list)).map(({ products, ...pair }) => ({
      ...pair,
      smart_list: products,
    })),
  );

/** How many investments have ended and wait to be collected: paid in the other coin, or in their own. */
const readUnpaid = defineRecord(figures('dual_currency_count', 'dual_base_count', 'dual_count'));

const readPage =
  <Row>(read: (row: Data) => Row) =>
  (answer: unknown): DualPage<Row> => {
    const { has_more = true, next_token } = dataOf(answer);
    const next = flagOf(has_more) ? cursorOf(next_token) : undefined;
    return {
      has_more: next !== undefined,
      next_token: next,
      records: requireList(answer, 'records').map(read),
    };
  };
const orderPage = readPage((row) => parseDualOrder(readOrder(row)));
/** Bots and investments by hand have ids of their own kind. */
const structuredPage = readPage(({ actual_type, cate_type, data }) =>
  parseStructureDualOrder({
    actual_type: textOf(actual_type) ?? '',
    cate_type: textOf(cate_type),
    data: idOf(dataOf(data).hm_order_id) ? readBot(data) : readOrder(data),
  }),
);

interface ActivityInvestment extends Omit<DualActivity, 'activity_type'>, DualPrice {
  escape_history: boolean;
  is_virtual_pro: boolean;
}

export const CommitRedeemStatus = named('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT');
export interface RedeemReply {
  status: 'SUCCESS' | 'PROFIT_DECLINE';
  /** Of a decline: what it would pay now. */
  currentRefundInfo?: DualRedemption;
}
/** After a time-out of the service's own, or an answer that can't be read, only the record tells what has become of it. */
export const readRedeemed = (answer: unknown): RedeemReply => {
  const { status: told, currentRefundInfo: paid } = dataOf(answer);
  const status = toEnumValue(CommitRedeemStatus, told);
  if (status === 'unknown' || status === CommitRedeemStatus.UPDATE_TIMEOUT) throw malformedReplyError(answer);
  return { status, currentRefundInfo: paid ? readRedemption(paid) : undefined };
};

/** The service of dual investments. */
export const DCMV2 = {
  queryTakeProfitProducts: () => ask('static/group/').pipe(map(dataOf), map(groupsIn)),
  queryTakeProfitProductsV2: () =>
    askAt('static/group/', true).pipe(
      map((answer) => ({ groups: groupsIn(answer), show_return: flagOf(answer.show_return) })),
    ),
  queryDualShowGroup: (useV2 = false) =>
    askAt('show/group/', useV2).pipe(
      map(({ list }) =>
        recordsOf(list).map((group): DualShowGroup => ({ ...readPair(group), sort: numberOf(group.sort) })),
      ),
    ),
  getHotProductsList: (): Observable<HotSection[]> =>
    askForAll('show/hot_table/').pipe(
      map((sections) =>
        requireList(sections).flatMap((section) => groupsOf(section, productsIn(section.products))),
      ),
    ),
  /** With the rate of a first investment. */
  queryUltraHighAPRProducts: () =>
    ask('activity/first_pro_list/').pipe(
      map((answer) => ({ products: productsIn(dataOf(answer).products) })),
    ),
  queryProductsV2: (query: ProductQuery) => ask('products/', { ...query }).pipe(map(promisedProducts)),
  /** What an activity lends money for. */
  queryVirtualProducts: (query: DualGroup & { activity_type: string }) =>
    ask('activity/products/', { ...query }).pipe(map(promisedProducts)),
  queryProductsV3: (query: Fields) =>
    ask('products/search/', query).pipe(map((answer) => ({ products: promisedProducts(answer) }))),
  queryProductPrice: (query: { base: string; product_ids: string; is_vip?: boolean }) =>
    ask('products/price/', query).pipe(map((answer) => readPrices(requireList(answer, 'prices')))),

  queryInvestInfo: ({ base, client_dual_id }: { base: string; client_dual_id: string }) =>
    ask('invest/info/', { base, client_dual_id }).pipe(map((answer) => parseDualOrder(readOrder(answer)))),
  /** What runs, and what waits to be collected. */
  queryInvestRecordsV2: (query: Fields) =>
    ask('invest/records/', { end_time: now(), ...query }).pipe(map(orderPage)),
  queryInvestRecordsV2History: (query: Fields) => askLong('dual/invest/paids/', query).pipe(map(orderPage)),
  queryDaulStructuredRecords: (query: Fields) =>
    askLong('structured/invest/records/', query).pipe(map(structuredPage)),
  queryDaulStructureRecordsHistory: (query: Fields) =>
    askLong('structured/invest/paids/', query).pipe(map(structuredPage)),
  queryActivityRecordsHistory: (limit: number, page_token?: string) =>
    ask('activity/paids/', { limit, page_token }).pipe(map(orderPage)),
  getUnpaidRecords: () =>
    ask('unpaid_records/').pipe(
      map((answer) => {
        const counts = readUnpaid(answer);
        const totalReceiveConversionCount = counts.dual_currency_count + counts.dual_base_count;
        return {
          ...counts,
          totalReceiveConversionCount,
          totalReceiveCount: totalReceiveConversionCount + counts.dual_count,
        };
      }),
    ),

  invest: (body: Fields, once?: string) => send('invest/', body, once).pipe(map(createdAs('client_dual_id'))),
  /** Pays what an investment has become into the balance. */
  collect: (client_dual_id: string, once?: string) => send('invest/collect/', { client_dual_id }, once),
  /** Takes an investment back that is still being placed. */
  cancel: (client_dual_id: string, once?: string) => send('invest/cancel/', { client_dual_id }, once),
  redemption: (client_dual_id: string) => ask('redeem/info/', { client_dual_id }).pipe(map(readRedemption)),
  /** Ends an investment early; refused where it pays less than the user has seen. */
  redeem: (
    request: { client_dual_id: string; redeem_amount: string },
    once?: string,
  ): Observable<RedeemReply> => send('redeem/', request, once).pipe(map(readRedeemed)),
  /** Whether the activity that lends money is open where the user lives, and whether they have had their turn. */
  showActivity: () =>
    ask('activity/show/').pipe(
      map(definePartialRecord({ joined: optional(flag()), white_region: optional(flag()) })),
    ),
  /** What is lent now, if anything is. */
  currentActivity: () =>
    ask('activity/current/').pipe(
      map((answer) => {
        const { activity } = dataOf(answer);
        return activity ? readActivity(activity) : undefined;
      }),
    ),
  investActivity: (investment: ActivityInvestment, once?: string) =>
    send('activity/invest/', { ...investment }, once),
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, once?: string) =>
    send('activity/end/', { activity_id, activity_type, client_dual_id }, once),
};

/** Lends the money for an investment, of which the user keeps what it earns. */
const readActivity = defineRecord({
  activity_id: id(),
  activity_type: id(),
  activity_name: id(),
  coin: id(),
  /** What is lent. */
  invest_amount: figureText(),
});
export type DualActivity = Omit<ReturnType<typeof readActivity>, 'coin'>;
