import { map, type Observable } from 'rxjs';
import { given } from '@/trade_api/requests';
import {
  type AumRateConfig,
  type Composition,
  type EarnProduct,
  type Rebalancing,
  StakingModuleTag,
} from '../terms';
import { ask, askList, guest } from './stakingService';

const { fsArbitrageV2 } = StakingModuleTag;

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

export const getProductDetail = (productId: string, moduleTag: StakingModuleTag, withAuth = true) =>
  ask<EarnProduct>(
    '/product_detail',
    { product_id: productId, module_tag: moduleTag },
    withAuth ? undefined : guest,
  );

export const getFsaProductDetailComposition = (productId: string): Observable<readonly Composition[]> =>
  ask<{ records?: Composition[] }>('/product_composition', { product_id: productId }).pipe(
    map(({ records }) => records ?? []),
  );

export const getAumRateConfig = (withAuth = true) =>
  ask<AumRateConfig>('/aum_rate_config', {}, withAuth ? undefined : guest);

export const getFsaProductHistoryRates = (symbol: string, limit: number, withAuth = true) =>
  ask<{ records?: { time: number; rate: string }[] }>(
    '/history_rates',
    { symbol, limit },
    withAuth ? undefined : guest,
  ).pipe(map(({ records }) => records ?? []));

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
