import type { ComponentType } from 'react';
import type { FormatNum } from '@/base/texts/numbers';
import type { PlainMessageId, Translate } from '@/base/texts/translate';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { UserProduct } from '@/earn/products/amountLimits';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

export interface ProductReference {
  tag: StakingModuleTag;
  productId: string;
}

export interface ProductProps {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** Fields are undefined while loading. */
  userProduct: UserProduct;
  /** The active coupon of the product. */
  coupon?: BonusCoupon;
}

interface Row {
  title: string;
  value: string | undefined;
}

interface Texts {
  st: Translate;
  num: FormatNum;
  /** Formats a time to the minute. */
  date: (time: number) => string;
  /** Active coupons by product id. */
  coupons?: ReadonlyMap<string, BonusCoupon>;
}

export interface RecordTab {
  key: string;
  title: PlainMessageId;
  Records: ComponentType<ProductProps>;
  /** The tab explains the product instead of listing records: the only one for guests, and the first for users without a holding. */
  explainsProduct?: boolean;
}

/** Differences of a kind of product on the common product page. The defaults are those of flexible savings. */
export interface ProductPageConfig {
  title: (product: EarnProduct, st: Translate) => string;
  /** Title of the large yearly rate, if the page shows further ones. `isNext`: the expected rate, not that of the last day. */
  rateTitle?: (product: EarnProduct, isNext: boolean, texts: Texts) => string;
  /** Terms below the yearly rate. Rows without a value are hidden. */
  facts?: (product: EarnProduct, texts: Texts) => readonly Row[];
  /** Cards between the user's holding and the records. */
  Cards?: ComponentType<ProductProps>;
  /** Tabs with records. The first one is selected initially, or the one with `explainsProduct` if the user has no holding. */
  records?: readonly RecordTab[];
  /** Further rows in the form for investing. `amount` is empty if it is invalid, or if the product is sold out. */
  investRows?: (product: EarnProduct, amount: string, texts: Texts) => readonly Row[];
  /** Whether users must be verified before they invest or redeem. */
  requiresIdentityCheck?: boolean;
  /** Replace the default sheets. */
  invest?: (subject: ProductReference) => void;
  redeem?: (subject: ProductReference) => void;
  claim?: (subject: ProductReference) => void;
}
