import type { ComponentType } from 'react';
import type { WriteNumber } from '@/base/texts/numbers';
import type { PlainMessageId, Translate } from '@/base/texts/translate';
import type { Mine } from '@/earn/products/earnKinds';
import type { BonusCoupon, EarnProduct, StakingModuleTag } from '@/earn/terms';

export interface Subject {
  tag: StakingModuleTag;
  productId: string;
}

export interface ProductProps {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** Each part is missing until it is known. */
  mine: Mine;
  /** The one in use on the product. */
  coupon?: BonusCoupon;
}

interface Row {
  title: string;
  value: string | undefined;
}

interface Texts {
  st: Translate;
  num: WriteNumber;
  /** To the minute, in the user's format. */
  date: (time: number) => string;
  /** Those in use, by product. */
  coupons?: ReadonlyMap<string, BonusCoupon>;
}

export interface RecordTab {
  key: string;
  title: PlainMessageId;
  Records: ComponentType<ProductProps>;
  /** Explains the product: guests see it, too, and who has nothing in it sees it first. */
  isForAll?: boolean;
}

/** What a kind of product adds to the one product page. What is left out is as with flexible savings. */
export interface ProductFace {
  title: (product: EarnProduct, st: Translate) => string;
  /** Title of the large yearly rate, if the page shows further ones. `isNext`: the expected rate, not that of the last day. */
  rateTitle?: (product: EarnProduct, isNext: boolean, texts: Texts) => string;
  /** Terms below the yearly rate. */
  facts?: (product: EarnProduct, texts: Texts) => readonly Row[];
  /** Cards between what the user has and the records. */
  Cards?: ComponentType<ProductProps>;
  /** The lists of records, the first of them shown first. */
  records?: readonly RecordTab[];
  /** Rows of the sheet for investing: what follows from the amount, and when the money is free. */
  investRows?: (product: EarnProduct, amount: string, texts: Texts) => readonly Row[];
  /** Only who may trade gets in and out. */
  isGated?: boolean;
  /** In place of the common sheets. */
  invest?: (subject: Subject) => void;
  redeem?: (subject: Subject) => void;
  claim?: (subject: Subject) => void;
}
