import { map, type Observable } from 'rxjs';
import {
  type ProductQuota,
  readBalance,
  readQuota,
  readUnclaimed,
  StakingModuleTag,
  type UnclaimedProfit,
} from '@/earn/terms';
import { requireList, toRecordList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { account, queryStaking, queryStakingList } from './stakingService';

const { staking, fsArbitrageV2 } = StakingModuleTag;

/** The user's investments in products of a kind, or only in one product. */
export const getUserStakingBalance = (productId = '', moduleTag: StakingModuleTag = staking) =>
  queryStakingList(readBalance, '/balance', { ...account, product_id: productId, module_tag: moduleTag });

/** The same for arbitrage products, which all have the coin USDT, with the total profit of each investment. */
export const getFsaBalance = (
  productId = '',
  moduleTag: StakingModuleTag = fsArbitrageV2,
  coin = 'USDT',
  include = 'overall_profit',
) =>
  queryStakingList(readBalance, '/balance', {
    ...account,
    product_id: productId,
    module_tag: moduleTag,
    with: include,
    coin,
  });

/** Amounts that can still be invested in each product of a kind: by the user, and by all users together. */
export const getUserQuota = (moduleTag: StakingModuleTag): Observable<readonly ProductQuota[]> =>
  queryStaking('/user_quota', { module_tag: moduleTag }).pipe(
    map((response) => requireList(response, 'products').map(readQuota)),
  );

/** Profits of these products that the user hasn't claimed yet. `coin` is that of the products. */
export const getUserUnclaimedProfitV2 = (
  coin: string,
  productIds: readonly string[],
  moduleTag: StakingModuleTag = staking,
): Observable<readonly UnclaimedProfit[]> =>
  sendQuery(`${hosts().stakingHostV2}/profit_unclaimed`, {
    coin,
    product_ids: productIds.join(','),
    module_tag: moduleTag,
  }).pipe(map((rows) => toRecordList(rows).map(readUnclaimed)));
