import { map, type Observable, switchMap } from 'rxjs';
import {
  getFsaBalance,
  getUserQuota,
  getUserStakingBalance,
  getUserUnclaimedProfitV2,
} from '@/earn/requests/holdings';
import { getAumRateConfig, getProductDetail, getProductList } from '@/earn/requests/products';
import { getUserStakingProfitSum } from '@/earn/requests/records';
import type {
  AumRateConfig,
  EarnBalance,
  EarnProduct,
  EarnProfitSum,
  ProductQuota,
  StakingModuleTag,
  UnclaimedProfit,
} from '@/earn/terms';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queryForUser } from '@/network/request/requests';
import { findAccessToken } from '@/network/request/tokens';
import { FSA_COMPOSITE_PARAM_VISIBILITYS } from './attributes';
import { earnKinds } from './earnKinds';

// Queries of earn products. Those that return maps load the user's data for many products at once, so that rows of a list need no
// requests of their own. For guests, these maps are empty.
//
// Only arbitrage products (`Fsa` in names, for futures-spot arbitrage) can be portfolios, which spread the money over other products.
// The server calls portfolios composite products.

type ByProduct<Row> = ReadonlyMap<string, Row>;

const byProduct = <Row extends { product_id: string }>(rows: readonly Row[]): ByProduct<Row> =>
  new Map(rows.map((row) => [row.product_id, row]));

/** For requests that guests can send, too: the server would reject an empty token. */
export const withOptionalAuth = <Result>(
  request: (isUser: boolean) => Observable<Result>,
): Observable<Result> => findAccessToken().pipe(switchMap((token) => request(Boolean(token))));

export const earnProducts = (tag: StakingModuleTag): ServerQuery<EarnProduct[]> => ({
  key: ['earnProducts', tag],
  queryFn: () =>
    withOptionalAuth((isUser) =>
      // Without this parameter, the server leaves out portfolios.
      getProductList(tag, earnKinds[tag].hasPortfolios ? FSA_COMPOSITE_PARAM_VISIBILITYS : [], isUser),
    ),
});

export const earnProduct = (tag: StakingModuleTag, productId: string): ServerQuery<EarnProduct> => ({
  key: ['earnProduct', tag, productId],
  queryFn: () => withOptionalAuth((isUser) => getProductDetail(productId, tag, isUser)),
});

/** The user's holdings by product id. Those of arbitrage products also contain their total profit. */
export const earnHoldings = (tag: StakingModuleTag): ServerQuery<ByProduct<EarnBalance>> => ({
  key: ['earnHoldings', tag],
  queryFn: () =>
    queryForUser<readonly EarnBalance[]>(
      // '': of all products.
      () => (earnKinds[tag].hasPortfolios ? getFsaBalance() : getUserStakingBalance('', tag)),
      [],
    ).pipe(map(byProduct)),
});

/** Remaining amounts that can be invested, by product id. */
export const earnQuotas = (tag: StakingModuleTag): ServerQuery<ByProduct<ProductQuota>> => ({
  key: ['earnQuotas', tag],
  queryFn: () => queryForUser<readonly ProductQuota[]>(() => getUserQuota(tag), []).pipe(map(byProduct)),
});

export const unclaimedProfits = (
  tag: StakingModuleTag,
  coin: string,
  productIds: readonly string[],
): ServerQuery<ByProduct<UnclaimedProfit>> => ({
  key: ['earnUnclaimed', tag, coin, productIds],
  queryFn: () =>
    queryForUser<readonly UnclaimedProfit[]>(() => getUserUnclaimedProfitV2(coin, productIds, tag), []).pipe(
      map(byProduct),
    ),
});

/** Total profit of a product in a period, in its own coin. `from` and `to` are in milliseconds. Without them, all profit. */
export const profitSum = (
  tag: StakingModuleTag,
  { product_id, coin }: Pick<EarnProduct, 'product_id' | 'coin'>,
  from?: number,
  to?: number,
): ServerQuery<EarnProfitSum> => ({
  key: ['earnRecords', tag, product_id, 'sum', from, to],
  queryFn: () => getUserStakingProfitSum(coin, product_id, from, to, tag),
});

/** Settings for all products, such as the kind of rate to show. */
export const earnConfig: ServerQuery<AumRateConfig> = {
  key: ['earnConfig'],
  queryFn: () => withOptionalAuth(getAumRateConfig),
  staleTime: 5 * minute,
};
