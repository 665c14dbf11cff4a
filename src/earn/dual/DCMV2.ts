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
  numbersOrNaN,
  optional,
  requireList,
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
import {
  type DualGroup,
  type DualShowGroup,
  groupsWithPairs,
  type HotSection,
  parseSuggestedGroups,
  productsIn,
  readPair,
  requireProducts,
} from './productGroups';
import {
  type DualPage,
  type DualRedemption,
  type DualYield,
  readOrder,
  readRedemption,
  readYields,
} from './terms';

const { ask: queryDual, send: sendDualChange } = earnService('dual');

/** For endpoints that exist on the older host (`FM_HOST`) and on the newer one. */
const queryOnHost = (host: 'FM_HOST' | 'FMHostV2', path: string) =>
  earnService('dual', host).ask(path).pipe(map(toRecordOrEmpty));

/** For endpoints that guests can use, too. */
const queryAsAnyone = (path: string) =>
  withOptionalAuth((isUser) =>
    sendQuery(`${hosts().FM_HOST}/dual/${path}`, {}, isUser ? bothTokens : publicAccess),
  );

/** Uses POST for queries that may be too long for a URL. Unlike for `queryDual`, `path` starts with the service. */
const queryByPost = (path: string, query: Fields) =>
  queryWithBody(`${hosts().FM_HOST}/${path}`, omitEmptyFields(query), bothTokens);

export interface ProductQuery extends DualGroup {
  /** Earliest end of the products, in milliseconds. */
  start_time?: number;
  /** Days from `start_time` within which the products end. */
  timespan?: number;
  min_strike?: number;
  max_strike?: number;
}

/**
 * Numbers of ended investments that the user hasn't collected yet: `dual_currency_count` were converted to the quote coin,
 * `dual_base_count` to the base coin, and `dual_count` are paid in the invested coin.
 */
const readUnpaid = defineRecord(numbersOrNaN('dual_currency_count', 'dual_base_count', 'dual_count'));

const readPage =
  <Row>(read: (row: Data) => Row) =>
  (response: unknown): DualPage<Row> => {
    // If `has_more` is missing, `next_token` alone shows whether there is another page.
    const { has_more = true, next_token } = toRecordOrEmpty(response);
    const next = toBoolean(has_more) ? toPageCursor(next_token) : undefined;
    return {
      has_more: next !== undefined,
      next_token: next,
      records: requireList(response, 'records').map(read),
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

/** An investment of trial money, which the server calls an activity. */
interface ActivityInvestment extends Omit<TrialActivity, 'activity_type' | 'coin'>, DualYield {
  /** Sent back as received with the product. */
  escape_history: boolean;
  /** Whether the product is one for trial money. */
  is_virtual_pro: boolean;
}

/** `PROFIT_DECLINE`: not redeemed, as the payout is now lower. `UPDATE_TIMEOUT`: the outcome is unknown. */
export const CommitRedeemStatus = stringEnum('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT');
export interface RedeemReply {
  status: 'SUCCESS' | 'PROFIT_DECLINE';
  /** Current payout, if the server rejected the confirmed one. */
  currentRefundInfo?: DualRedemption;
}
/** Throws if the outcome is unknown: only the order's record then shows whether it was redeemed. */
export const readRedeemed = (response: unknown): RedeemReply => {
  const { status: rawStatus, currentRefundInfo: currentPayout } = toRecordOrEmpty(response);
  const status = toEnumValue(CommitRedeemStatus, rawStatus);
  if (status === 'unknown' || status === CommitRedeemStatus.UPDATE_TIMEOUT)
    throw malformedReplyError(response);
  return { status, currentRefundInfo: currentPayout ? readRedemption(currentPayout) : undefined };
};

/**
 * Requests for dual investments. The user invests one coin of a pair, such as BTC/USDT, at a strike price. At the end, it is paid
 * back with interest, or converted to the other coin. The "side" of an investment is the invested coin.
 */
export const DCMV2 = {
  /** Products suggested by the exchange, from the older host. Unused: the app calls `queryTakeProfitProductsV2`. */
  queryTakeProfitProducts: () =>
    queryDual('static/group/').pipe(map(toRecordOrEmpty), map(parseSuggestedGroups)),
  /** The same products from the newer host. */
  queryTakeProfitProductsV2: () =>
    queryOnHost('FMHostV2', 'static/group/').pipe(
      map((response) => ({
        groups: parseSuggestedGroups(response),
        show_return: toBoolean(response.show_return),
      })),
    ),
  /** Pairs and sides with products. Some servers omit the pairs: `queryShowGroups` in `products/showGroups` handles that. */
  queryDualShowGroup: (useV2 = false) =>
    queryOnHost(useV2 ? 'FMHostV2' : 'FM_HOST', 'show/group/').pipe(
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
        requireList(sections).flatMap((section) => groupsWithPairs(section, productsIn(section.products))),
      ),
    ),
  /** Products with the raised rate of a first investment. */
  queryUltraHighAPRProducts: () =>
    queryDual('activity/first_pro_list/').pipe(
      map((response) => ({ products: productsIn(toRecordOrEmpty(response).products) })),
    ),
  /** Products of one pair and side, for the user's own money. */
  queryProductsV2: (query: ProductQuery) => queryDual('products/', { ...query }).pipe(map(requireProducts)),
  /** Products for investments with trial money. */
  queryVirtualProducts: (query: DualGroup & { activity_type: string }) =>
    queryDual('activity/products/', { ...query }).pipe(map(requireProducts)),
  /** Finds products by `product_id`. */
  queryProductsV3: (query: Fields) =>
    queryDual('products/search/', query).pipe(map((response) => ({ products: requireProducts(response) }))),
  /** Current yields, which the server calls prices. `product_ids` are separated by commas. */
  queryProductPrice: (query: { base: string; product_ids: string; is_vip?: boolean }) =>
    queryDual('products/price/', query).pipe(map((response) => readYields(requireList(response, 'prices')))),

  queryInvestInfo: ({ base, client_dual_id }: { base: string; client_dual_id: string }) =>
    queryDual('invest/info/', { base, client_dual_id }).pipe(
      map((response) => parseDualOrder(readOrder(response))),
    ),
  /** Investments that are running or not collected yet. The server requires `end_time`, the time at which the list is opened. */
  queryInvestRecordsV2: (query: Fields) =>
    queryDual('invest/records/', { end_time: now(), ...query }).pipe(map(orderPage)),
  /** Ended investments whose payout has been collected. */
  queryInvestRecordsV2History: (query: Fields) =>
    queryByPost('dual/invest/paids/', query).pipe(map(orderPage)),
  /** Single investments and bots that are running or not collected yet. */
  queryDaulStructuredRecords: (query: Fields) =>
    queryByPost('structured/invest/records/', query).pipe(map(structuredPage)),
  /** Single investments and bots that have ended and were collected. */
  queryDaulStructureRecordsHistory: (query: Fields) =>
    queryByPost('structured/invest/paids/', query).pipe(map(structuredPage)),
  /** Ended investments of trial money. */
  queryActivityRecordsHistory: (limit: number, page_token?: string) =>
    queryDual('activity/paids/', { limit, page_token }).pipe(map(orderPage)),
  getUnpaidRecords: () =>
    queryDual('unpaid_records/').pipe(
      map((response) => {
        const counts = readUnpaid(response);
        const totalReceiveConversionCount = counts.dual_currency_count + counts.dual_base_count;
        return {
          ...counts,
          totalReceiveConversionCount,
          totalReceiveCount: totalReceiveConversionCount + counts.dual_count,
        };
      }),
    ),

  invest: (body: Fields, requestId?: string) =>
    sendDualChange('invest/', body, requestId).pipe(map(readCreatedId('client_dual_id'))),
  /** Transfers the payout of an ended investment to the balance. */
  collect: (client_dual_id: string, requestId?: string) =>
    sendDualChange('invest/collect/', { client_dual_id }, requestId),
  /** Cancels an investment that isn't placed yet. */
  cancel: (client_dual_id: string, requestId?: string) =>
    sendDualChange('invest/cancel/', { client_dual_id }, requestId),
  /** Payout that the user would currently receive for an early redemption. */
  redemption: (client_dual_id: string) =>
    queryDual('redeem/info/', { client_dual_id }).pipe(map(readRedemption)),
  /** Redeems an investment early. The server rejects it if the payout is now lower than `redeem_amount`. */
  redeem: (
    request: { client_dual_id: string; redeem_amount: string },
    requestId?: string,
  ): Observable<RedeemReply> => sendDualChange('redeem/', request, requestId).pipe(map(readRedeemed)),
  /** `white_region`: trial money is available in the user's region. `joined`: the user has had it already. */
  showActivity: () =>
    queryDual('activity/show/').pipe(
      map(definePartialRecord({ joined: optional(flag()), white_region: optional(flag()) })),
    ),
  /** The trial money that the user has now. */
  currentActivity: () =>
    queryDual('activity/current/').pipe(
      map((response) => {
        const { activity } = toRecordOrEmpty(response);
        return activity ? readActivity(activity) : undefined;
      }),
    ),
  investActivity: (investment: ActivityInvestment, requestId?: string) =>
    sendDualChange('activity/invest/', { ...investment }, requestId),
  /** Collects an ended investment of trial money: the exchange takes that back, and the user keeps the profit. */
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, requestId?: string) =>
    sendDualChange('activity/end/', { activity_id, activity_type, client_dual_id }, requestId),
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
export type TrialActivity = ReturnType<typeof readActivity>;
