import { map, type Observable } from 'rxjs';
import { withOptionalAuth } from '@/earn/products/productQueries';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import { publicAccess } from '@/earn/requests/stakingService';
import {
  type Data,
  decimalTextField,
  definePartialRecord,
  defineRecord,
  flag,
  id,
  numberFields,
  optional,
  requireList,
  text,
  toBoolean,
  toEnumValue,
  toNumberOrZero,
  toOptionalId,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { malformedReplyError } from '@/network/request/reply';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  readCreatedId,
  sendQuery,
} from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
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

/** Some endpoints exist on both hosts. */
const askAt = (path: string, isV2: boolean) =>
  earnService('dual', isV2 ? 'FMHostV2' : 'FM_HOST')
    .ask(path)
    .pipe(map(toRecordOrEmpty));

/** For endpoints that guests can use, too. */
const queryAsAnyone = (path: string) =>
  withOptionalAuth((isUser) =>
    sendQuery(`${hosts().FM_HOST}/dual/${path}`, {}, isUser ? bothTokens : publicAccess),
  );

const queryWithLongBody = (path: string, query: Fields) =>
  queryWithBody(`${hosts().FM_HOST}/${path}`, omitEmptyFields(query), bothTokens);

const productsIn = (products: unknown): DualProduct[] =>
  readProducts(products).map((product) => filterProduct(product));
export const requireProducts = (answer: unknown) => productsIn(requireList(answer, 'products'));

export interface DualPair {
  base: string;
  quote: string;
  currency: string;
}
/** Products of a pair are grouped by the coin that the user invests. */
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

export interface TakeProfitGroup extends Partial<DualGroup> {
  smart_list?: DualProduct[];
}
export interface DualShowGroup extends Partial<DualGroup> {
  sort: number;
}
/** A section of the list of popular products. */
export interface HotSection extends Partial<DualGroup> {
  products?: DualProduct[];
}

/** Whether the pair and the side are known. */
export const isCompleteGroup = <Group extends Partial<DualGroup>>(group: Group): group is Group & DualGroup =>
  Boolean(group.base && group.quote && group.currency && group.dual_type);
/** The group as reported by the server. If its pair is missing, its products are grouped by their own pairs and sides. */
const groupsOf = (
  group: Data,
  products: DualProduct[],
): (Partial<DualGroup> & { products: DualProduct[] })[] => {
  const pair = readPair(group);
  if (isCompleteGroup(pair) || !products.length) return [{ ...pair, products }];
  const keyOf = (one: DualGroup) => [one.base, one.quote, one.currency, one.dual_type].join(' ');
  return [...Map.groupBy(products, keyOf).values()].map((own) => ({ ...readPair(own[0]), products: own }));
};
const groupsIn = ({ groups }: Data): TakeProfitGroup[] =>
  toRecordList(groups).flatMap((group) =>
    groupsOf(group, productsIn(group.smart_list)).map(({ products, ...pair }) => ({
      ...pair,
      smart_list: products,
    })),
  );

/** Numbers of ended investments that the user hasn't collected yet: paid in the other coin, or in the invested one. */
const readUnpaid = defineRecord(numberFields('dual_currency_count', 'dual_base_count', 'dual_count'));

const readPage =
  <Row>(read: (row: Data) => Row) =>
  (answer: unknown): DualPage<Row> => {
    const { has_more = true, next_token } = toRecordOrEmpty(answer);
    const next = toBoolean(has_more) ? toPageCursor(next_token) : undefined;
    return {
      has_more: next !== undefined,
      next_token: next,
      records: requireList(answer, 'records').map(read),
    };
  };
const orderPage = readPage((row) => parseDualOrder(readOrder(row)));
/** Bots have an `hm_order_id`, single investments don't. */
const structuredPage = readPage(({ actual_type, cate_type, data }) =>
  parseStructureDualOrder({
    actual_type: toOptionalText(actual_type) ?? '',
    cate_type: toOptionalText(cate_type),
    data: toOptionalId(toRecordOrEmpty(data).hm_order_id) ? readBot(data) : readOrder(data),
  }),
);

interface ActivityInvestment extends Omit<DualActivity, 'activity_type'>, DualPrice {
  escape_history: boolean;
  is_virtual_pro: boolean;
}

export const CommitRedeemStatus = stringEnum('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT');
export interface RedeemReply {
  status: 'SUCCESS' | 'PROFIT_DECLINE';
  /** Current payout, if the server rejected the confirmed one. */
  currentRefundInfo?: DualRedemption;
}
/** Throws if the outcome is unknown: only the order's record then shows whether it was redeemed. */
export const readRedeemed = (answer: unknown): RedeemReply => {
  const { status: reported, currentRefundInfo: paid } = toRecordOrEmpty(answer);
  const status = toEnumValue(CommitRedeemStatus, reported);
  if (status === 'unknown' || status === CommitRedeemStatus.UPDATE_TIMEOUT) throw malformedReplyError(answer);
  return { status, currentRefundInfo: paid ? readRedemption(paid) : undefined };
};

export const DCMV2 = {
  queryTakeProfitProducts: () => ask('static/group/').pipe(map(toRecordOrEmpty), map(groupsIn)),
  queryTakeProfitProductsV2: () =>
    askAt('static/group/', true).pipe(
      map((answer) => ({ groups: groupsIn(answer), show_return: toBoolean(answer.show_return) })),
    ),
  queryDualShowGroup: (useV2 = false) =>
    askAt('show/group/', useV2).pipe(
      map(({ list }) =>
        toRecordList(list).map((group): DualShowGroup => ({
          ...readPair(group),
          sort: toNumberOrZero(group.sort),
        })),
      ),
    ),
  getHotProductsList: (): Observable<HotSection[]> =>
    queryAsAnyone('show/hot_table/').pipe(
      map((sections) =>
        requireList(sections).flatMap((section) => groupsOf(section, productsIn(section.products))),
      ),
    ),
  /** Products with the raised rate of a first investment. */
  queryUltraHighAPRProducts: () =>
    ask('activity/first_pro_list/').pipe(
      map((answer) => ({ products: productsIn(toRecordOrEmpty(answer).products) })),
    ),
  queryProductsV2: (query: ProductQuery) => ask('products/', { ...query }).pipe(map(requireProducts)),
  /** Products for investments with trial money. */
  queryVirtualProducts: (query: DualGroup & { activity_type: string }) =>
    ask('activity/products/', { ...query }).pipe(map(requireProducts)),
  queryProductsV3: (query: Fields) =>
    ask('products/search/', query).pipe(map((answer) => ({ products: requireProducts(answer) }))),
  queryProductPrice: (query: { base: string; product_ids: string; is_vip?: boolean }) =>
    ask('products/price/', query).pipe(map((answer) => readPrices(requireList(answer, 'prices')))),

  queryInvestInfo: ({ base, client_dual_id }: { base: string; client_dual_id: string }) =>
    ask('invest/info/', { base, client_dual_id }).pipe(map((answer) => parseDualOrder(readOrder(answer)))),
  /** Investments that are running or not collected yet. */
  queryInvestRecordsV2: (query: Fields) =>
    ask('invest/records/', { end_time: now(), ...query }).pipe(map(orderPage)),
  queryInvestRecordsV2History: (query: Fields) =>
    queryWithLongBody('dual/invest/paids/', query).pipe(map(orderPage)),
  queryDaulStructuredRecords: (query: Fields) =>
    queryWithLongBody('structured/invest/records/', query).pipe(map(structuredPage)),
  queryDaulStructureRecordsHistory: (query: Fields) =>
    queryWithLongBody('structured/invest/paids/', query).pipe(map(structuredPage)),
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

  invest: (body: Fields, once?: string) =>
    send('invest/', body, once).pipe(map(readCreatedId('client_dual_id'))),
  /** Transfers the payout of an ended investment to the balance. */
  collect: (client_dual_id: string, once?: string) => send('invest/collect/', { client_dual_id }, once),
  /** Cancels an investment that isn't placed yet. */
  cancel: (client_dual_id: string, once?: string) => send('invest/cancel/', { client_dual_id }, once),
  redemption: (client_dual_id: string) => ask('redeem/info/', { client_dual_id }).pipe(map(readRedemption)),
  /** Redeems an investment early. The server rejects it if the payout is now lower than `redeem_amount`. */
  redeem: (
    request: { client_dual_id: string; redeem_amount: string },
    once?: string,
  ): Observable<RedeemReply> => send('redeem/', request, once).pipe(map(readRedeemed)),
  /** Whether trial money is available in the user's region, and whether the user has had it already. */
  showActivity: () =>
    ask('activity/show/').pipe(
      map(definePartialRecord({ joined: optional(flag()), white_region: optional(flag()) })),
    ),
  /** The trial money that the user has now. */
  currentActivity: () =>
    ask('activity/current/').pipe(
      map((answer) => {
        const { activity } = toRecordOrEmpty(answer);
        return activity ? readActivity(activity) : undefined;
      }),
    ),
  investActivity: (investment: ActivityInvestment, once?: string) =>
    send('activity/invest/', { ...investment }, once),
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, once?: string) =>
    send('activity/end/', { activity_id, activity_type, client_dual_id }, once),
};

/** Trial money: the user invests it and keeps the profit only. */
const readActivity = defineRecord({
  activity_id: id(),
  activity_type: id(),
  activity_name: id(),
  coin: id(),
  /** Amount of the trial money. */
  invest_amount: decimalTextField(),
});
export type DualActivity = Omit<ReturnType<typeof readActivity>, 'coin'>;
