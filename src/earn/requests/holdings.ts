import { combineLatest, map, type Observable } from 'rxjs';
import { hosts, question } from '@/trade_api/requests';
import {
  type EarnBalance,
  type EarnProduct,
  type ProductQuota,
  StakingModuleTag,
  type UnclaimedProfit,
} from '../terms';
import { getProductDetail } from './products';
import { account, ask, askList, tidy } from './stakingService';

// What the user has in products.

const { staking, fsArbitrageV2 } = StakingModuleTag;

export const getUserStakingBalance = (productId = '', moduleTag: StakingModuleTag = staking) =>
  askList<EarnBalance>('/balance', { ...account, product_id: productId, module_tag: moduleTag });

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

export const getFsaBalanceBatch = (productIds: readonly string[]) =>
  askList<EarnBalance>('/balance', {
    ...account,
    // The service reads them from the last to the first, each with a comma behind it.
    product_ids: productIds.reduce((ids, id) => `${id},${ids}`, ''),
    module_tag: fsArbitrageV2,
    with: 'overall_profit',
    coin: 'USDT',
  });

export const getUserQuota = (moduleTag: StakingModuleTag): Observable<readonly ProductQuota[]> =>
  ask<{ products?: ProductQuota[] }>('/user_quota', { module_tag: moduleTag }).pipe(
    map(({ products }) => (Array.isArray(products) ? products : [])),
  );

export const getUserUnclaimedProfit = (coin: string, productId = '', moduleTag: StakingModuleTag = staking) =>
  ask<UnclaimedProfit>('/profit_unclaimed', { coin, product_id: productId, module_tag: moduleTag });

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
