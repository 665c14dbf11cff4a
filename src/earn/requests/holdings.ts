import { map, type Observable } from 'rxjs';
import { hosts, question } from '@/trade_api/requests';
import { type EarnBalance, type ProductQuota, StakingModuleTag, type UnclaimedProfit } from '../terms';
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

export const getUserQuota = (moduleTag: StakingModuleTag): Observable<readonly ProductQuota[]> =>
  ask<{ products?: ProductQuota[] }>('/user_quota', { module_tag: moduleTag }).pipe(
    map(({ products }) => (Array.isArray(products) ? products : [])),
  );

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
