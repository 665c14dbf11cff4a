import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { getFsaProductDetailComposition } from '../requests/products';
import { getUserStakingHistory } from '../requests/records';
import { type EarnPart, StakingModuleTag, StakingOpType } from '../terms';

const tag = StakingModuleTag.fsArbitrageV2;

/** The parts of a composite product with their weights. */
export const composition = (productId: string): Question<readonly EarnPart[]> => ({
  key: ['earnProduct', tag, productId, 'composition'],
  ask: () => getFsaProductDetailComposition(productId),
});

/** When money last went into each product. */
export const lastInvestments = (line: StakingModuleTag = tag): Question<ReadonlyMap<string, number>> => ({
  key: ['earnRecords', line, 'lastInvestments'],
  ask: () =>
    getUserStakingHistory('', StakingOpType.STAKE, 1, 200, line).pipe(
      // The newest come first, so that they are set last.
      map(({ records }) => new Map(records.toReversed().map(({ product_id, time }) => [product_id, time]))),
    ),
});
