/** What parts of a portfolio are chosen for. */
export const FSACompositeProductRedeemSelectPageType = {
  redeem: 'redeem',
  /** The money of the chosen parts moves to other ones. */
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
    /** What to start with, as decimal texts: an amount for the app to spread, or one for each part by its id. */
    FSACompositeProductInvestPage: {
      productId: string;
      amount?: string;
      plan?: Readonly<Record<string, string>>;
    };
    FSACompositeProductRedeemSelectPage: {
      productId: string;
      pageType?: FSACompositeProductRedeemSelectPageType;
    };
    FSACompositeProductRedeemConfirmPage: ChosenParts;
    FSACompositeProductChangePortfolioConfirmPage: ChosenParts;
  }
}
