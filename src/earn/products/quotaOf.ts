import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/** The product's own quota has priority. If it is 0, it may just not be set, so the reported quota decides. */
const preferOwnQuota = (ownQuota: string | undefined, reportedQuota: string | undefined) =>
  Number(ownQuota) ? ownQuota : reportedQuota;

/**
 * How much can still be invested in an earn product: by the user, and by all users together. `quotas` are those that the server
 * reports by product. Parts of a portfolio can also contain their own, as `user_quota` and `product_quota`.
 */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { product_id, user_quota, product_quota } = product;
  const reported = quotas.get(product_id);
  if (!reported) {
    // Nothing can replace an own quota of 0 here.
    const { defaultQuota } = earnKinds[tag];
    return {
      product_id,
      user_quota_available: user_quota ?? defaultQuota,
      product_quota_available: product_quota ?? defaultQuota,
    };
  }
  return {
    product_id,
    user_quota_available: preferOwnQuota(user_quota, reported.user_quota_available),
    product_quota_available: preferOwnQuota(product_quota, reported.product_quota_available),
  };
};
