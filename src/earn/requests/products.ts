import { map } from 'rxjs';
import { readComposition, readConfig, readProduct, readRebalancing, StakingModuleTag } from '@/earn/terms';
import { dataOf, defineRecord, figureText, recordsOf, time } from '@/network/answer/fields';
import { given } from '@/network/request/ask';
import { ask, askList, guest } from './stakingService';

const { fsArbitrageV2 } = StakingModuleTag;

export const getProductList = (
  moduleTag?: StakingModuleTag,
  visibilities: readonly string[] = [],
  withAuth = true,
  productId?: string,
) =>
  askList(
    readProduct,
    '/products',
    given({ module_tag: moduleTag, visibilitys: visibilities.join(','), product_id: productId }),
    withAuth ? undefined : guest,
  );

export const getProductDetail = (productId: string, moduleTag: StakingModuleTag, withAuth = true) =>
  ask('/product_detail', { product_id: productId, module_tag: moduleTag }, withAuth ? undefined : guest).pipe(
    map(readProduct),
  );

export const getFsaProductDetailComposition = (productId: string) =>
  ask('/product_composition', { product_id: productId }).pipe(map(readComposition));

export const getAumRateConfig = (withAuth = true) =>
  ask('/aum_rate_config', {}, withAuth ? undefined : guest).pipe(map(readConfig));

/** What sellers of a coin's future were paid at a time: a fraction. */
const readPastRate = defineRecord({ time: time(), rate: figureText() });
export type PastRate = ReturnType<typeof readPastRate>;

export const getFsaProductHistoryRates = (symbol: string, limit: number, withAuth = true) =>
  ask('/history_rates', { symbol, limit }, withAuth ? undefined : guest).pipe(
    map((answer) => recordsOf(dataOf(answer).records).map(readPastRate)),
  );

/** What a portfolio changed at a time, or last. */
export const getInvestPortfolioRebalancing = (
  productId: string,
  timestamp?: number,
  moduleTag: StakingModuleTag = fsArbitrageV2,
) =>
  ask('/invest_portfolio_rebalancing', {
    product_id: productId,
    ...(timestamp ? { timestamp } : { latest: true }),
    module_tag: moduleTag,
  }).pipe(map(readRebalancing));
