import { forkJoin, map, of } from 'rxjs';
import { baseOf } from '@/earn/products/attributes';
import { StakingOpType } from '@/earn/records/earnRecord';
import { getFsaProductDetailComposition } from '@/earn/requests/products';
import { getUserStakingHistory } from '@/earn/requests/records';
import { type Composition, type EarnPart, StakingModuleTag } from '@/earn/terms';
import type { ServerQuery } from '@/network/query/cache';

/** Only arbitrage products can be portfolios. */
const tag = StakingModuleTag.fsArbitrageV2;

/** Current distribution of a portfolio over its parts. */
export const composition = (productId: string): ServerQuery<readonly Composition[]> => ({
  key: ['earnProduct', tag, productId, 'composition'],
  queryFn: () => getFsaProductDetailComposition(productId),
});

/** Merges the current weights and funding rates into the parts of a portfolio. */
export const withComposition = (
  parts: readonly EarnPart[],
  compositions: readonly Composition[] = [],
): EarnPart[] =>
  parts.map((part) => {
    const { weight, latest_funding_rate: latest_rate } =
      // Entries without an id are matched by their base coin.
      compositions.find(({ product_id, coin }) =>
        product_id ? product_id === part.product_id : coin !== undefined && coin === baseOf(part),
      ) ?? {};
    return {
      ...part,
      ...(weight !== undefined && { weight }),
      ...(latest_rate !== undefined && {
        product_funding_rate: { ...part.product_funding_rate, latest_rate },
      }),
    };
  });

/** Time of the last investment by product, in milliseconds. Omits products without one. Sends a request for each product. */
export const lastInvestments = (
  productIds: readonly string[],
  moduleTag: StakingModuleTag = tag,
): ServerQuery<ReadonlyMap<string, number>> => ({
  key: ['earnRecords', moduleTag, 'lastInvestments', productIds],
  queryFn: () =>
    productIds.length === 0
      ? of(new Map())
      : forkJoin(
          // The first page with one record: the latest investment.
          productIds.map((id) => getUserStakingHistory(id, StakingOpType.STAKE, 1, 1, moduleTag)),
        ).pipe(
          map(
            (pages) =>
              new Map(
                pages.flatMap(({ records: [latest] }, i): [string, number][] =>
                  latest ? [[productIds[i] ?? latest.product_id, latest.time]] : [],
                ),
              ),
          ),
        ),
});
