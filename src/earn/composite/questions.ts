import { forkJoin, map, of } from 'rxjs';
import { baseOf } from '@/earn/products/attributes';
import { getFsaProductDetailComposition } from '@/earn/requests/products';
import { getUserStakingHistory } from '@/earn/requests/records';
import { type Composition, type EarnPart, StakingModuleTag, StakingOpType } from '@/earn/terms';
import type { Question } from '@/network/query/cache';

const tag = StakingModuleTag.fsArbitrageV2;

/** How a composite product is spread over its parts now. */
export const composition = (productId: string): Question<readonly Composition[]> => ({
  key: ['earnProduct', tag, productId, 'composition'],
  ask: () => getFsaProductDetailComposition(productId),
});

/** The parts of a composite product with what is known of them by now. */
export const withComposition = (
  parts: readonly EarnPart[],
  spread: readonly Composition[] = [],
): EarnPart[] =>
  parts.map((part) => {
    const { weight, latest_funding_rate: latest_rate } =
      spread.find(({ product_id, coin }) =>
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

/** When money last went into each of some products: the service tells of one at a time. */
export const lastInvestments = (
  productIds: readonly string[],
  line: StakingModuleTag = tag,
): Question<ReadonlyMap<string, number>> => ({
  key: ['earnRecords', line, 'lastInvestments', productIds],
  ask: () =>
    productIds.length === 0
      ? of(new Map())
      : forkJoin(productIds.map((id) => getUserStakingHistory(id, StakingOpType.STAKE, 1, 1, line))).pipe(
          map(
            (pages) =>
              new Map(
                pages.flatMap(({ records: [last] }, i): [string, number][] =>
                  last ? [[productIds[i] ?? last.product_id, last.time]] : [],
                ),
              ),
          ),
        ),
});
