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

// One read a page, in maps by product: rows get their values from them and ask nothing.

type ByProduct<Row> = ReadonlyMap<string, Row>;

const byProduct = <Row extends { product_id: string }>(rows: readonly Row[]): ByProduct<Row> =>
  new Map(rows.map((row) => [row.product_id, row]));

/** Guests ask without a token: one that is missing would be refused. */
export const forAll = <Answer>(request: (isUser: boolean) => Observable<Answer>): Observable<Answer> =>
  findAccessToken().pipe(switchMap((token) => request(Boolean(token))));

export const earnProducts = (tag: StakingModuleTag): Question<EarnProduct[]> => ({
  key: ['earnProducts', tag],
  ask: () =>
    forAll((isUser) =>
      getProductList(tag, earnKinds[tag].hasPortfolios ? FSA_COMPOSITE_PARAM_VISIBILITYS : [], isUser),
    ),
});

/** One product in full. */
export const earnProduct = (tag: StakingModuleTag, productId: string): Question<EarnProduct> => ({
  key: ['earnProduct', tag, productId],
  ask: () => forAll((isUser) => getProductDetail(productId, tag, isUser)),
});

/** What the user has in each product: none where there is no row. Arbitrage products, all of dollars, also say what they paid. */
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

/** What a product has paid in some time, in its own coin: yesterday, or since the beginning. */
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
