// Composite products are portfolios of other products, which are called parts here.

/** Purpose of selecting parts. */
export const FSACompositeProductRedeemSelectPageType = {
  redeem: 'redeem',
  /** The money of the selected parts is invested in others. */
  change: 'change',
} as const;
export type FSACompositeProductRedeemSelectPageType =
  (typeof FSACompositeProductRedeemSelectPageType)[keyof typeof FSACompositeProductRedeemSelectPageType];

interface ChosenParts {
  productId: string;
  partIds: readonly string[];
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** Initial amounts as decimal strings: `amount` is distributed among the parts, `plan` has an amount for each part's id. */
    FSACompositeProductInvestPage: {
      productId: string;
      amount?: string;
      plan?: Readonly<Record<string, string>>;
    };
    FSACompositeProductRedeemSelectPage: {
      productId: string;
      /** Default: redeem. */
      pageType?: FSACompositeProductRedeemSelectPageType;
    };
    FSACompositeProductRedeemConfirmPage: ChosenParts;
    FSACompositeProductChangePortfolioConfirmPage: ChosenParts;
  }
}
