import { map } from 'rxjs';
import { readComposition, readConfig, readProduct, readRebalancing, StakingModuleTag } from '@/earn/terms';
import { decimalTextField, defineRecord, time, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { publicAccess, queryStaking, queryStakingList } from './stakingService';

const { fsArbitrageV2 } = StakingModuleTag;

/** Portfolios are included only if `visibilities` contains "composite". `withAuth` is false for guests, who have no token. */
export const getProductList = (
  moduleTag?: StakingModuleTag,
  visibilities: readonly string[] = [],
  withAuth = true,
  productId?: string,
) =>
  queryStakingList(
    readProduct,
    '/products',
    omitEmptyFields({ module_tag: moduleTag, visibilitys: visibilities.join(','), product_id: productId }),
    withAuth ? undefined : publicAccess,
  );

export const getProductDetail = (productId: string, moduleTag: StakingModuleTag, withAuth = true) =>
  queryStaking(
    '/product_detail',
    { product_id: productId, module_tag: moduleTag },
    withAuth ? undefined : publicAccess,
  ).pipe(map(readProduct));

/** Current distribution of a portfolio. */
export const getFsaProductDetailComposition = (productId: string) =>
  queryStaking('/product_composition', { product_id: productId }).pipe(map(readComposition));

/** Settings for all products, such as the kind of rate to show. */
export const getAumRateConfig = (withAuth = true) =>
  queryStaking('/aum_rate_config', {}, withAuth ? undefined : publicAccess).pipe(map(readConfig));

/** Funding rate at a time, as a fraction; "NaN" if missing. If it is positive, longs pay it to shorts. */
const readPastRate = defineRecord({ time: time(), rate: decimalTextField() });
export type PastRate = ReturnType<typeof readPastRate>;

/** Past funding rates of a perpetual, newest first. `symbol`: the pair of its coin, such as "BTC/USDT". */
export const getFsaProductHistoryRates = (symbol: string, limit: number, withAuth = true) =>
  queryStaking('/history_rates', { symbol, limit }, withAuth ? undefined : publicAccess).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).records).map(readPastRate)),
  );

/** Last rebalancing of a portfolio before `timestamp`, in milliseconds. Default: the latest one. */
export const getInvestPortfolioRebalancing = (
  productId: string,
  timestamp?: number,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  queryStaking('/invest_portfolio_rebalancing', {
    product_id: productId,
    ...(timestamp ? { timestamp } : { latest: true }),
    module_tag: moduleTag,
  }).pipe(map(readRebalancing));
