/*
 * Turns calls with typed arguments into requests to the staking service and returns its answers as
 * observables. Questions run through `ask`, which sends them to the staking host and passes the
 * answer through `tidy`; `askList` and `askPage` build on it and put an empty list where none
 * came. Two functions reach their host without these helpers and call `tidy` themselves. Changes
 * mostly go through `tell`, which puts the module tag into the URL, the rest into the body, and
 * hands the change's unique id to `sendChange` as `once`. The code keeps no state between calls,
 * so callers must supply the ids and page numbers.
 */
import { combineLatest, map, type Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { type Fields, given, hosts, question, sendChange } from '@/trade_api/requests';
import {
  type AumRateConfig,
  type BonusCoupon,
  type BonusCouponState,
  type EarnBalance,
  type EarnPage,
  type EarnPart,
  type EarnProduct,
  type EarnProfitSum,
  type EarnRecord,
  type FsaActivityInfo,
  type ProductQuota,
  type ProfitDay,
  type Rebalancing,
  type StakeOrder,
  StakingModuleTag,
  type StakingOpType,
  type UnclaimedProfit,
} from './terms';

// All that the staking service can be asked, and told. Questions are named in `products/questions.ts`; what moves money
// goes through `money`.

const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

/**
 * Matches `id`, `txid` and names that end in `_id` or `_txid`. The start or underscore in front is
 * required, so a name such as `paid` isn't taken for an id.
 */
const isId = (name: string) => /(^|_)(id|txid)$/.test(name);
/**
 * Names of lists of plain ids, such as `product_ids`. `isId` doesn't match these, hence the second
 * test.
 */
const isIdList = (name: string) => name.endsWith('_ids');

/** The records as `terms.ts` has them: ids are texts, whichever way they travel, and what is null is not there. */
const tidy = (value: unknown, name = ''): unknown => {
  // Elements have no name of their own, so they inherit that of the list. Under a name ending in
  // `_ids` they are called `id` instead, which makes the next line turn their numbers into texts:
  // `product_ids: [201, 204]` becomes `['201', '204']`.
  if (Array.isArray(value)) return value.map((part) => tidy(part, isIdList(name) ? 'id' : name));
  // Other numbers, such as times, stay numbers. A bare number at the top level has the name '' and
  // is also left alone.
  if (!isRecord(value)) return isId(name) && typeof value === 'number' ? String(value) : value;
  // Leaves out a property that is null, at any depth, so that default values in destructuring
  // apply, which they do for undefined but not for null. For example, `{ product_id: 201, amount:
  // null }` becomes `{ product_id: '201' }`. The result is a new object; the answer itself isn't
  // changed.
  return Object.fromEntries(
    Object.entries(value).flatMap(([key, part]) => (part === null ? [] : [[key, tidy(part, key)]])),
  );
};

/**
 * `Answer` is a promise of the caller: the cast checks nothing. The host is read when the function
 * is called, not when the observable is subscribed to.
 */
const ask = <Answer>(path: string, data: Fields, options?: Parameters<typeof question>[2]) =>
  question<Answer>(`${hosts().stakingHost}${path}`, data, options).pipe(
    map((answer) => tidy(answer) as Answer),
  );

/** An empty list can travel as nothing at all. */
const askList = <Row>(path: string, data: Fields, options?: Parameters<typeof question>[2]) =>
  ask<Row[] | undefined>(path, data, options).pipe(map((rows) => (Array.isArray(rows) ? rows : [])));

/**
 * For answers that wrap their rows in `records`, beside `pagination`. `askList` would give an
 * empty list for them, as it accepts nothing but a bare array.
 */
const askPage = <Row>(path: string, data: Fields) =>
  ask<EarnPage<Row>>(path, data).pipe(
    map(({ records, pagination }): EarnPage<Row> => ({ records: records ?? [], pagination })),
  );

/**
 * Options for questions asked without the user's authentication. Where `withAuth` is true,
 * undefined is passed instead, which leaves the choice to `question`.
 */
const guest = { authType: AuthType.None };
/**
 * Spread into the requests for balances and transactions, and into `doClaim`. The other requests
 * don't send it.
 */
const account = { account_id: '1' };

// Products

export const getProductList = (
  moduleTag?: StakingModuleTag,
  visibilities: readonly string[] = [],
  withAuth = true,
  productId?: string,
) =>
  askList<EarnProduct>(
    '/products',
    given({ module_tag: moduleTag, visibilitys: visibilities.join(','), product_id: productId }),
    withAuth ? undefined : guest,
  );

/** Without visibilities the service is asked for those of none; an empty list leaves them open. */
export const getCompositeProductList = (
  productId?: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
  visibilities?: readonly string[],
) =>
  askList<EarnProduct>('/products', {
    ...given({ product_id: productId, module_tag: moduleTag }),
    ...(visibilities?.length === 0 ? {} : { visibilitys: visibilities?.join(',') ?? '' }),
  });

/**
 * `getFullProduct` spreads this answer over the product it was given, so fields found here win. As
 * `tidy` drops null fields, these don't erase what the given product already has.
 */
export const getProductDetail = (productId: string, moduleTag: StakingModuleTag, withAuth = true) =>
  ask<EarnProduct>(
    '/product_detail',
    { product_id: productId, module_tag: moduleTag },
    withAuth ? undefined : guest,
  );

/**
 * The parts lie under `records`. If that is missing, the result is an empty list, not undefined.
 */
export const getFsaProductDetailComposition = (productId: string): Observable<readonly EarnPart[]> =>
  ask<{ records?: EarnPart[] }>('/product_composition', { product_id: productId }).pipe(
    map(({ records }) => records ?? []),
  );

export const getAumRateConfig = (withAuth = true) =>
  ask<AumRateConfig>('/aum_rate_config', {}, withAuth ? undefined : guest);

/**
 * A list whose form only its page knows.
 *
 * @public
 */
export const getUserStakingLendingApr = (
  productId: string,
  period: string,
  moduleTag: StakingModuleTag = fixedDeposit,
) => askList<Fields>('/info/lending_apr', { module_tag: moduleTag, product_id: productId, period });

/**
 * Unwraps `records` like the composition above, so callers get a plain list even when there are no
 * rates.
 */
export const getFsaProductHistoryRates = (symbol: string, limit: number, withAuth = true) =>
  ask<{ records?: { time: number; rate: string }[] }>(
    '/history_rates',
    { symbol, limit },
    withAuth ? undefined : guest,
  ).pipe(map(({ records }) => records ?? []));

/**
 * The user's own arbitrage settings; the first counts.
 *
 * @public
 */
export const getFsaUserCustomization = () => askList<Fields>('/user_customization', {});

/** What a portfolio changed at a time, or last. */
export const getInvestPortfolioRebalancing = (
  productId: string,
  timestamp?: number,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  ask<Rebalancing>('/invest_portfolio_rebalancing', {
    product_id: productId,
    ...(timestamp ? { timestamp } : { latest: true }),
    module_tag: moduleTag,
  });

// What the user has

export const getUserStakingBalance = (productId = '', moduleTag: StakingModuleTag = staking) =>
  askList<EarnBalance>('/balance', { ...account, product_id: productId, module_tag: moduleTag });

/**
 * `include` is sent as `with`, which is a reserved word and can't name a parameter. An empty
 * `productId` is still sent, as an empty text.
 */
export const getFsaBalance = (
  productId = '',
  moduleTag: StakingModuleTag = fsArbitrageV2,
  coin = 'USDT',
  include = 'overall_profit',
) =>
  askList<EarnBalance>('/balance', {
    ...account,
    product_id: productId,
    module_tag: moduleTag,
    with: include,
    coin,
  });

/**
 * Asks for several products in one request. The ids '1', '2' and '3' are sent as '3,2,1,': each
 * step puts the next id in front of the text built so far. An empty list sends an empty text.
 */
export const getFsaBalanceBatch = (productIds: readonly string[]) =>
  askList<EarnBalance>('/balance', {
    ...account,
    // The service reads them from the last to the first, each with a comma behind it.
    product_ids: productIds.reduce((ids, id) => `${id},${ids}`, ''),
    module_tag: fsArbitrageV2,
    with: 'overall_profit',
    coin: 'USDT',
  });

/**
 * The check for an array covers both a missing list and one that travels in another form.
 */
export const getUserQuota = (moduleTag: StakingModuleTag): Observable<readonly ProductQuota[]> =>
  ask<{ products?: ProductQuota[] }>('/user_quota', { module_tag: moduleTag }).pipe(
    map(({ products }) => (Array.isArray(products) ? products : [])),
  );

/**
 * Gives a single record, not a list; `getFullProduct` reads its `amount`.
 */
export const getUserUnclaimedProfit = (coin: string, productId = '', moduleTag: StakingModuleTag = staking) =>
  ask<UnclaimedProfit>('/profit_unclaimed', { coin, product_id: productId, module_tag: moduleTag });

/**
 * Asks the second host, which `ask` can't reach, so `tidy` has to be applied here; without it, ids
 * could arrive as numbers and fail comparisons with texts. The ids are joined with commas, as in
 * '201,204'.
 */
export const getUserUnclaimedProfitV2 = (
  coin: string,
  productIds: readonly string[],
  moduleTag: StakingModuleTag = staking,
): Observable<readonly UnclaimedProfit[]> =>
  question<UnclaimedProfit[]>(`${hosts().stakingHostV2}/profit_unclaimed`, {
    coin,
    product_ids: productIds.join(','),
    module_tag: moduleTag,
  }).pipe(map((rows) => (Array.isArray(rows) ? (tidy(rows) as UnclaimedProfit[]) : [])));

/**
 * Since when the user has had money in a product.
 *
 * @public
 */
export const getUserStakingNextProfitTime = (productId: string) =>
  ask<{ stake_time?: number }>('/next_profit_time', { product_id: productId });

/**
 * A product with what its user has in it.
 *
 * @public
 */
export const getFullProduct = (product: EarnProduct, moduleTag: StakingModuleTag) =>
  combineLatest([
    getProductDetail(product.product_id, moduleTag),
    getUserStakingBalance(product.product_id, moduleTag),
    getUserUnclaimedProfit(product.coin, product.product_id, moduleTag),
  ]).pipe(
    map(([detail, balances, unclaimed]) => ({
      ...product,
      ...detail,
      investment_amount: balances.find(({ product_id }) => product_id === product.product_id)?.amount ?? '0',
      unclaimed_profit: unclaimed.amount,
    })),
  );

// Records

export const getUserStakingProfitSum = (
  coin: string,
  productId = '',
  from: number | '' = '',
  to: number | '' = '',
  moduleTag: StakingModuleTag = staking,
) =>
  ask<EarnProfitSum>('/profit_sum', {
    coin,
    op_type: 'issue_profit',
    product_id: productId,
    from,
    to,
    module_tag: moduleTag,
  });

/**
 * The id travels as a number here, unlike in the balance requests. An empty text would become 0,
 * and one that isn't numeric NaN, so pass the id of a real product. `from` and `to` are sent empty
 * unless given.
 */
export const getUserStakingProfitHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
  from: number | '' = '',
  to: number | '' = '',
) =>
  askPage<EarnRecord>('/profit_history', {
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    from,
    to,
  });

/**
 * Pages by time instead of by number: the caller passes a cursor and how many days to go back. The
 * result is a bare list without `pagination`.
 */
export const getUserStakingProfitHistoryByDay = (
  productId: string,
  timestampCursor: number,
  timezone: string,
  daysBack = 10,
  moduleTag: StakingModuleTag = fmFlexible,
) =>
  askList<ProfitDay>('/profit_history_by_day', {
    product_id: Number(productId),
    timezone,
    timestamp_cursor: timestampCursor,
    days_back: daysBack,
    module_tag: moduleTag,
  });

/**
 * Like the profit history, it sends the id as a number, but it takes no time range.
 */
export const getUserStakingHistory = (
  productId: string,
  opType: StakingOpType | '' = '',
  pageNo = 1,
  pageSize = 10,
  moduleTag: StakingModuleTag = staking,
) =>
  askPage<EarnRecord>('/transactions', {
    ...account,
    product_id: Number(productId),
    op_type: opType,
    page_no: pageNo,
    page_size: pageSize,
    module_tag: moduleTag,
    simplify: true,
  });

// Changes: each is booked once under its `unique_id`.

const tell = (path: string, moduleTag: StakingModuleTag | undefined, body: Fields, once: string) =>
  sendChange<unknown>(`${hosts().stakingHost}${path}${moduleTag ? `?module_tag=${moduleTag}` : ''}`, body, {
    once,
  });

interface Stake extends StakeOrder {
  module_tag?: StakingModuleTag;
}
/**
 * Taking `module_tag` out of the order keeps it out of the body, as `tell` puts it into the URL.
 * `unique_id` stays in the body and is also passed as `once`, so a repeated attempt must reuse the
 * same id.
 */
export const doStake = ({ module_tag = staking, ...order }: Stake) =>
  tell('/stake', module_tag, order, order.unique_id);

interface StakeBatch {
  module_tag?: StakingModuleTag;
  unique_id: string;
  orders: readonly StakeOrder[];
}
/**
 * One tag applies to all orders of the batch. `once` is the id of the batch, not that of an order
 * inside it.
 */
export const doStakeBatch = ({ module_tag = staking, ...batch }: StakeBatch) =>
  tell('/stake_batch', module_tag, batch, batch.unique_id);

interface Redemption {
  module_tag?: StakingModuleTag;
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** The stake that is redeemed, of products with a term. */
  unstake_id?: string;
}
export const doRedeem = ({ module_tag = staking, ...redemption }: Redemption) =>
  tell('/unstake', module_tag, redemption, redemption.unique_id);

/**
 * Its entries have no ids of their own: the whole batch is identified by one `unique_id`.
 */
interface RedeemBatch {
  module_tag?: StakingModuleTag;
  unique_id: string;
  unstake_requests: readonly { product_id: string; amount: string }[];
}
/**
 * The default tag differs from that of `doRedeem`, so callers with other products must pass
 * theirs.
 */
export const doRedeemBatch = ({ module_tag = fsArbitrageV2, ...batch }: RedeemBatch) =>
  tell('/unstake_batch', module_tag, batch, batch.unique_id);

interface StakeSettings {
  module_tag?: StakingModuleTag;
  txid: string;
  unique_id: string;
  repeat: boolean;
}
/**
 * `txid` becomes part of the path and is left out of the body. Encoding keeps it a single segment:
 * 'a/b' would otherwise add a level to the path.
 */
export const updateStake = ({ module_tag = staking, txid, ...settings }: StakeSettings) =>
  tell(`/stake/${encodeURIComponent(txid)}`, module_tag, settings, settings.unique_id);

/**
 * A part of the profit; `money/claim.ts` moves all of it.
 *
 * @public
 */
export const doClaim = (coin: string, amount: string, productId: string, uniqueId: string) =>
  tell(
    '/claim_profits',
    undefined,
    { ...account, coin, amount, product_id: productId, unique_id: uniqueId },
    uniqueId,
  );

export const claimProfitAll = (productId: string, uniqueId: string, moduleTag: StakingModuleTag = staking) =>
  tell('/claim_all_profits', moduleTag, { product_id: productId, unique_id: uniqueId }, uniqueId);

/**
 * The ids are sent as an array in the body, not joined with commas as in the questions.
 */
export const batchClaimProfitAll = (
  productIds: readonly string[],
  uniqueId: string,
  moduleTag: StakingModuleTag = staking,
) => tell('/claim_all_profits_batch', moduleTag, { product_ids: productIds, unique_id: uniqueId }, uniqueId);

// Coupons and activities

export interface CouponFilter {
  productId?: string;
  states?: readonly BonusCouponState[];
  supportedProductIds?: readonly string[];
  scenario?: string;
  moduleTag?: StakingModuleTag;
  field?: string;
  order?: 'asc' | 'desc';
}
export const getFsaBonusCouponList = (pageNo: number, pageSize: number, filter: CouponFilter = {}) => {
  const { productId = '', states = [], supportedProductIds = [], scenario = '' } = filter;
  // One state goes into `business_state`, several go into `business_states`, and the other field
  // stays empty. For example, `['unused']` fills the first with 'unused', while `['settling',
  // 'settled']` fills the second with 'settling,settled'. Without states both are empty.
  return askPage<BonusCoupon>('/bonus_coupon/list', {
    module_tag: filter.moduleTag ?? fsArbitrageV2,
    product_id: productId,
    page_size: pageSize,
    page_no: pageNo,
    business_state: states.length === 1 ? states[0] : '',
    business_states: states.length > 1 ? states.join(',') : '',
    supported_product_ids: supportedProductIds.join(','),
    scenario,
    field: filter.field ?? '',
    order: filter.order ?? 'desc',
  });
};

export const getFsaBonusCouponDetail = (txid: string, moduleTag: StakingModuleTag = fsArbitrageV2) =>
  ask<BonusCoupon>('/bonus_coupon/detail', { module_tag: moduleTag, txid });

/** Gives the coupons that changed: the applied one among them, by its `txid`. */
export const applyFsaBonusCoupon = (
  txid: string,
  uniqueId: string,
  targetProductId: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
): Observable<readonly BonusCoupon[]> =>
  sendChange<BonusCoupon[]>(
    `${hosts().stakingHost}/bonus_coupon/use?module_tag=${moduleTag}`,
    JSON.stringify([{ unique_id: uniqueId, txid, target_product_id: targetProductId }]),
    { once: uniqueId },
  ).pipe(map((coupons) => tidy(coupons ?? []) as BonusCoupon[]));

/**
 * The result is a list although one key is asked for, and can be empty.
 */
export const getFsaActivityInfo = (
  activityKey: string,
  withAuth = true,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  askList<FsaActivityInfo>(
    '/activity/activity_info',
    { module_tag: moduleTag, activity_key: activityKey },
    withAuth ? undefined : guest,
  );

/**
 * An investment that takes part in an activity.
 *
 * @public
 */
export const createFsaBonusOrder = (
  order: { product_id: string; amount: string; unique_id: string; source_channel: string; coin?: string },
  moduleTag: StakingModuleTag = fsArbitrageV2,
) => tell('/activity/create_bonus_order', moduleTag, { coin: 'USDT', ...order }, order.unique_id);
