import { useSettledValue } from '@/change/useSettledValue';
import { earnProduct } from '@/earn/products/questions';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

/** The product that a sheet was opened with, as it is by now: who is told that it has changed can read how. */
export const useLatest = (tag: StakingModuleTag, product: EarnProduct): EarnProduct =>
  useQuery({ ...earnProduct(tag, product.product_id), placeholder: product }).data ?? product;

/** The product as its user has read it: rates and fees can change right under the finger. */
export const useSettledProduct = (product: EarnProduct): (() => EarnProduct) =>
  useSettledValue(JSON.stringify(product), product);
