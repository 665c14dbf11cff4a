import { useSettledValue } from '@/change/useSettledValue';
import { earnProduct } from '@/earn/products/productQueries';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

/** The current record of the product that a sheet was opened with, so that the user can see what has changed. */
export const useLatestProduct = (tag: StakingModuleTag, product: EarnProduct): EarnProduct =>
  useQuery({ ...earnProduct(tag, product.product_id), placeholder: product }).data ?? product;

/** Returns the product as the form displayed it before a tap: rates and fees can change at the last moment. */
export const useDisplayedProduct = (product: EarnProduct): (() => EarnProduct) =>
  useSettledValue(product, { displayedText: JSON.stringify(product) });
