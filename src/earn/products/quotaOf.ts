import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/** The part's own quota has priority, unless it is missing or 0. */
const select = (ownQuota: string | undefined, reportedQuota: string | undefined) =>
  Number(ownQuota) ? ownQuota : reportedQuota;

/**
 * Remaining quotas of the user and of the whole product. Parts of portfolios can contain their own. `defaultQuota` applies if the
 * server reports no quota at all.
 */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { defaultQuota } = earnKinds[tag];
  const { product_id, user_quota = defaultQuota, product_quota = defaultQuota } = product;
  const reported = quotas.get(product_id);
  if (!reported)
    return { product_id, user_quota_available: user_quota, product_quota_available: product_quota };
  return {
    product_id,
    user_quota_available: select(user_quota, reported.user_quota_available),
    product_quota_available: select(product_quota, reported.product_quota_available),
  };
};
