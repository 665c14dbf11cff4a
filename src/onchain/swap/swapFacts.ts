import { SafeDecimal } from '@/network/number/SafeDecimal';
import { convertWeiToEth, isKnown } from '@/onchain/amounts';
import type { ChosenFees, Choices } from '@/onchain/operations/choices';
import type { Approval, RouteQuote } from '@/onchain/records/operations';
import { ETH_ADDRESS, type TokenSecurity, type WalletToken } from '@/onchain/records/tokens';

/** Two different tokens, of which one is paid for the other. */
export interface SwapPair {
  in_token: WalletToken;
  out_token: WalletToken;
}

/** All that decides whether a swap is sound. What is missing isn't known yet, or can't be. */
export interface SwapFacts extends SwapPair {
  /** What is paid, in whole tokens. */
  amount: string;
  /** Of the token that is paid, in whole tokens. */
  balance?: string;
  ethBalance?: string;
  quote?: RouteQuote;
  quoteError?: unknown;
  fees?: ChosenFees;
  /** Dollars. */
  ethPrice?: string;
  /** Whether the router may take what is paid. ETH needs no approval. */
  approval?: Approval;
  /** Of the token that `judgedToken` names. */
  security?: TokenSecurity;
  /** Nobody can tell what the token is like. */
  isSecurityFailed: boolean;
  /** In percent, as it is taken, and as it is recommended. */
  slippage?: string;
  recommendedSlippage?: string;
  /** Nobody knows whether the same was swapped before. */
  isUnanswered?: boolean;
}

export const isEth = ({ token_address }: Pick<WalletToken, 'token_address'>): boolean =>
  token_address === ETH_ADDRESS;

/** Of a swap, the token whose result can be told: nobody has one with ETH, which is what all others are counted in. */
export const tokenWithResult = ({ in_token, out_token }: SwapPair): WalletToken | undefined => {
  const token = isEth(out_token) ? in_token : out_token;
  return token.token_address && !isEth(token) ? token : undefined;
};

/** Which one could be a trap: the one that is bought, or the one that is sold for ETH. */
export const judgedToken = ({ in_token, out_token }: SwapPair): WalletToken =>
  isEth(out_token) ? in_token : out_token;

/**
 * An earlier try may have taken what is missing for the same now, the approval included: the next one looks for that first.
 * Without a quote there is none.
 */
export const mayBeSwapped = ({ isUnanswered, quote }: Pick<SwapFacts, 'isUnanswered' | 'quote'>): boolean =>
  isUnanswered === true && quote !== undefined;

export const isApproved = (facts: SwapFacts): boolean =>
  isEth(facts.in_token) || facts.approval?.approve_status === 'approved' || mayBeSwapped(facts);

/** A token with its price of now. All else stays as it was known: a record of prices tells no more for sure. */
export const withPrice = (token: WalletToken, prices: readonly WalletToken[] = []): WalletToken => {
  const now = prices.find(({ token_address }) => token_address === token.token_address);
  return now && isKnown(now.price) ? { ...token, price: now.price, price_24h: now.price_24h } : token;
};

/** What is bought, in whole tokens: as the quote promises, and at least. */
export const boughtOf = (quote: RouteQuote | undefined, { decimals }: WalletToken) => ({
  amount: convertWeiToEth(quote?.out_amount ?? 'NaN', decimals),
  least: convertWeiToEth(quote?.min_out_amount ?? 'NaN', decimals),
});

/** What an amount is worth in dollars; "NaN" where nobody knows. */
export const worthOf = (amount: string, price: string | undefined): string =>
  new SafeDecimal(amount).times(price ?? 'NaN').toFixed();

/** The swap as it is shown now; nothing while it isn't known what it costs, or whether that can be paid. */
export const swapChoice = (facts: SwapFacts, is_auto: boolean): Choices['swap'] | undefined => {
  const { in_token, out_token, fees, balance, ethBalance, approval } = facts;
  // Whoever may take the tokens swaps them.
  const quote = facts.quote && {
    ...facts.quote,
    contract_address: approval?.contract_address || facts.quote.contract_address,
  };
  if (!quote || !fees || !isKnown(balance) || !isKnown(ethBalance)) return undefined;
  return { in_token, out_token, quote, fees, is_auto };
};
