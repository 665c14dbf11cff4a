// Portfolios spread the money over other products, which are called parts here. Page names and servers call them composite.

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

/** How much the user redeems from one part. By default, the selected parts are redeemed completely. */
export interface RedeemedPart {
  amount: string;
  /** Also claims the profit of the part. */
  withProfit: boolean;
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
    FSACompositeProductRedeemConfirmPage: ChosenParts & {
      /** Parts for which the user has changed the default, by their id. */
      changes?: Readonly<Record<string, RedeemedPart>>;
      /** Called with all changes, which stay if the user goes back to select other parts. */
      onChange?: (changes: Readonly<Record<string, RedeemedPart>>) => void;
    };
    FSACompositeProductChangePortfolioConfirmPage: ChosenParts;
  }
}
