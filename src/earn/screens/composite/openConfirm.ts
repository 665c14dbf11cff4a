import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import type { EarnProduct } from '@/earn/terms';

interface Investment {
  product: EarnProduct;
  split: readonly CompositeInvestEntry[];
  /** Total that the user entered, if the app split it into the parts. Undefined if the user entered each part. */
  distributedTotal?: string;
}

/** Opens the confirmation of an investment that is split between the products of a portfolio. */
export const openConfirm = (investment: Investment) =>
  openLazySheet(() => import('./FSACompositeProductInvestConfirmSheet'), investment);
