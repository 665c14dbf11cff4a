import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/**
 * Remaining quotas of the user and of the whole product. Parts of composite products can contain their own. `defaultQuota`
 * applies if the server reports no quota at all.
 */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { defaultQuota } = earnKinds[tag];
  const { product_id, user_quota = defaultQuota, product_quota = defaultQuota } = product;
  const quota = quotas.get(product_id);
  /** The part's own quota counts, unless it is missing or 0 and `quotas` has one for the product. */
  const select = (quotaOfPart: string | undefined, reportedQuota: string | undefined) =>
    Number(quotaOfPart) || !quota ? quotaOfPart : reportedQuota;
  return {
    product_id,
    user_quota_available: select(user_quota, quota?.user_quota_available),
    product_quota_available: select(product_quota, quota?.product_quota_available),
  };
};
