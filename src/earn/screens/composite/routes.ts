/** What parts of a portfolio are chosen for. */
export const FSACompositeProductRedeemSelectPageType = {
  redeem: 'redeem',
  /** Their money goes into other parts. */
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
    /** `amount`: a decimal text to start with. */
    FSACompositeProductInvestPage: { productId: string; amount?: string };
    FSACompositeProductRedeemSelectPage: {
      productId: string;
      pageType?: FSACompositeProductRedeemSelectPageType;
    };
    FSACompositeProductRedeemConfirmPage: ChosenParts;
    FSACompositeProductChangePortfolioConfirmPage: ChosenParts;
  }
}
