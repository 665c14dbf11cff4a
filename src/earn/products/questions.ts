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
import type { Question } from '@/network/query/cache';
import { askForUser } from '@/network/request/ask';
import { findAccessToken } from '@/network/request/tokens';
import { FSA_COMPOSITE_PARAM_VISIBILITYS } from './attributes';
import { earnKinds } from './earnKinds';

// Queries that load all products of a kind at once, as maps by product id, so that rows of a list need no requests.

type ByProduct<Row> = ReadonlyMap<string, Row>;

const byProduct = <Row extends { product_id: string }>(rows: readonly Row[]): ByProduct<Row> =>
  new Map(rows.map((row) => [row.product_id, row]));

/** For requests that guests can send, too: the server would reject an empty token. */
export const forAll = <Answer>(request: (isUser: boolean) => Observable<Answer>): Observable<Answer> =>
  findAccessToken().pipe(switchMap((token) => request(Boolean(token))));

export const earnProducts = (tag: StakingModuleTag): Question<EarnProduct[]> => ({
  key: ['earnProducts', tag],
  ask: () =>
    forAll((isUser) =>
      getProductList(tag, earnKinds[tag].hasPortfolios ? FSA_COMPOSITE_PARAM_VISIBILITYS : [], isUser),
    ),
});

export const earnProduct = (tag: StakingModuleTag, productId: string): Question<EarnProduct> => ({
  key: ['earnProduct', tag, productId],
  ask: () => forAll((isUser) => getProductDetail(productId, tag, isUser)),
});

/** The user's balance by product id. Balances of arbitrage products also contain their total profit. */
export const earnHoldings = (tag: StakingModuleTag): Question<ByProduct<EarnBalance>> => ({
  key: ['earnHoldings', tag],
  ask: () =>
    askForUser<readonly EarnBalance[]>(
      () => (earnKinds[tag].hasPortfolios ? getFsaBalance() : getUserStakingBalance('', tag)),
      [],
    ).pipe(map(byProduct)),
});

export const earnQuotas = (tag: StakingModuleTag): Question<ByProduct<ProductQuota>> => ({
  key: ['earnQuotas', tag],
  ask: () => askForUser<readonly ProductQuota[]>(() => getUserQuota(tag), []).pipe(map(byProduct)),
});

export const unclaimedProfits = (
  tag: StakingModuleTag,
  coin: string,
  productIds: readonly string[],
): Question<ByProduct<UnclaimedProfit>> => ({
  key: ['earnUnclaimed', tag, coin, productIds],
  ask: () =>
    askForUser<readonly UnclaimedProfit[]>(() => getUserUnclaimedProfitV2(coin, productIds, tag), []).pipe(
      map(byProduct),
    ),
});

/** Total profit of a product in a period, in its own coin. */
export const profitSum = (
  tag: StakingModuleTag,
  { product_id, coin }: Pick<EarnProduct, 'product_id' | 'coin'>,
  from?: number,
  to?: number,
): Question<EarnProfitSum> => ({
  key: ['earnRecords', tag, product_id, 'sum', from, to],
  ask: () => getUserStakingProfitSum(coin, product_id, from, to, tag),
});

export const earnConfig: Question<AumRateConfig> = {
  key: ['earnConfig'],
  ask: () => forAll(getAumRateConfig),
  freshFor: 5 * minute,
};
