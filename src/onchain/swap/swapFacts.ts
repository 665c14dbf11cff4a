import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, toWholeTokens } from '@/onchain/amounts';
import type { ChosenFees, OperationChoices } from '@/onchain/operations/choices';
import type { Approval, RouteQuote } from '@/onchain/records/operations';
import type { TokenSecurity } from '@/onchain/records/tokenDetail';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';

/** Paid and received token. They are never the same. */
export interface SwapPair {
  in_token: WalletToken;
  out_token: WalletToken;
}

/** All data that affects a swap. Missing values are loading, or unavailable. */
export interface SwapFacts extends SwapPair {
  /** Paid amount in whole tokens. */
  amount: string;
  /** Balance of the paid token, in whole tokens. */
  balance?: string;
  /** In ETH. Pays for the network fees. */
  ethBalance?: string;
  quote?: RouteQuote;
  quoteError?: unknown;
  fees?: ChosenFees;
  /** In US dollars. */
  ethPrice?: string;
  /** Whether the contract may use the paid amount. ETH needs no approval. */
  approval?: Approval;
  /** Security checks of the two tokens. ETH has none. */
  paidSecurity?: TokenSecurity;
  receivedSecurity?: TokenSecurity;
  /** The security check of the main token failed to load; see `mainTokenOf`. */
  isSecurityFailed: boolean;
  /** Slippage limit in percent: the selected and the recommended one. */
  slippage?: string;
  recommendedSlippage?: string;
  /** An earlier swap with the same values has had no response. */
  isUnanswered?: boolean;
}

export const isEth = ({ token_address }: Pick<WalletToken, 'token_address'>): boolean =>
  token_address === ETH_ADDRESS;

/** The token that the user trades: the received one or, in a sale for ETH, the paid one. */
export const mainTokenOf = ({ in_token, out_token }: SwapPair): WalletToken =>
  isEth(out_token) ? in_token : out_token;

export const mainSecurityOf = ({
  out_token,
  paidSecurity,
  receivedSecurity,
}: SwapFacts): TokenSecurity | undefined => (isEth(out_token) ? paidSecurity : receivedSecurity);

/** The main token, whose profit is shown after a swap. Undefined if the swap's record is incomplete. */
export const tokenWithProfit = (pair: SwapPair): WalletToken | undefined => {
  const token = mainTokenOf(pair);
  return token.token_address && !isEth(token) ? token : undefined;
};

/**
 * Whether this swap would retry an earlier one whose response was lost. That one may have succeeded, and used up the balance and
 * the approval. The retry checks this first, so it is allowed without them. It still needs a quote.
 */
export const canRetrySwap = ({ isUnanswered, quote }: Pick<SwapFacts, 'isUnanswered' | 'quote'>): boolean =>
  isUnanswered === true && quote !== undefined;

export const isApproved = (facts: SwapFacts): boolean =>
  isEth(facts.in_token) || facts.approval?.approve_status === 'approved' || canRetrySwap(facts);

/** Updates the price of a token. Other fields are kept, as price records can be incomplete. */
export const withPrice = (token: WalletToken, prices: readonly WalletToken[] = []): WalletToken => {
  const latest = prices.find(({ token_address }) => token_address === token.token_address);
  return latest && isKnownNumber(latest.price)
    ? { ...token, price: latest.price, price_24h: latest.price_24h }
    : token;
};

/** Known taxes of the tokens' contracts on this trade, in percent. Both tokens can have one. */
export const taxesOf = ({ paidSecurity, receivedSecurity }: SwapFacts): string[] =>
  [paidSecurity?.sell_tax_percent, receivedSecurity?.buy_tax_percent].filter((tax) => isKnownNumber(tax));

/** The part of an amount that remains after a tax in percent. */
export const afterTax = (amount: Numeric, tax: Numeric) =>
  new SafeDecimal(100).minus(tax).div(100).times(amount);

/** Part of the trade that all taxes take together, in percent. */
export const totalTaxOf = (facts: SwapFacts): string => {
  const remaining = taxesOf(facts).reduce<Numeric>(afterTax, 100);
  return new SafeDecimal(100).minus(remaining).toFixed();
};

/**
 * Expected and minimum received amount of a quote, in whole tokens. `tax`: percent that the tokens' contracts take. The expected
 * amount of a quote is that before the tax. The minimum already is a limit for what arrives after it.
 */
export const quotedAmountsOf = (
  quote: RouteQuote | undefined,
  { decimals }: WalletToken,
  tax: string = '0',
) => ({
  amount: afterTax(toWholeTokens(quote?.out_amount ?? 'NaN', decimals), tax).toFixed(),
  minAmount: toWholeTokens(quote?.min_out_amount ?? 'NaN', decimals),
});

/** Value in US dollars; "NaN" if the price is unknown. */
export const valueInUsd = (amount: string, price: string | undefined): string =>
  new SafeDecimal(amount).times(price ?? 'NaN').toFixed();

/**
 * The swap to confirm; `undefined` while the quote, fees or balances are loading. `is_auto`: the slippage limit is the recommended
 * one.
 */
export const swapChoice = (
  facts: SwapFacts,
  { is_auto }: { is_auto: boolean },
): OperationChoices['swap'] | undefined => {
  const { in_token, out_token, fees, balance, ethBalance, approval } = facts;
  // The contract that has the approval must also execute the swap.
  const quote = facts.quote && {
    ...facts.quote,
    contract_address: approval?.contract_address || facts.quote.contract_address,
  };
  if (!quote || !fees || !isKnownNumber(balance) || !isKnownNumber(ethBalance)) return undefined;
  return { in_token, out_token, quote, tax: totalTaxOf(facts), fees, is_auto };
};
