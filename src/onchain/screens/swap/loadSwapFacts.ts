import { isUnanswered } from '@/change/recovery/unanswered';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { feesOf } from '@/onchain/operations/chosenFees';
import { operationLockKey, swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { approveStatus } from '@/onchain/swap/approveStatus';
import { recommendedSlippage } from '@/onchain/swap/recommendedSlippage';
import type { SwapSettings } from '@/onchain/swap/settings';
import { isEth, type SwapFacts, withPrice } from '@/onchain/swap/swapFacts';
import { quoteRequestFor, swapQuote } from '@/onchain/swap/swapQuote';

export interface SwapSelection {
  /** Paid token. */
  fromCoin: WalletToken;
  /** Received token. */
  toCoin: WalletToken;
  settings: SwapSettings;
  /** Returns the amount to pay, in tokens and not in their smallest unit. */
  amountOf: (balance: string, decimals: number | undefined) => string;
  /** Percent of the balance, if the user chose that instead of an amount. */
  share?: string;
  /** Whether the response to an earlier request for the same swap was lost. Looked up if undefined. */
  isUnanswered?: boolean;
}

/** Returns the response or the error of a request. */
const fetchOrError = async <Result>(query: ServerQuery<Result>) => {
  try {
    return { data: await queries.fetch(query) };
  } catch (error) {
    return { error };
  }
};
/** ETH needs no security check. */
const fetchSecurity = async (token: WalletToken) =>
  isEth(token) ? undefined : fetchOrError(WalletAccountService.getTokenSecurityInfo(token.token_address));

/** Loads everything that the swap page would show. Fails only if required data is missing. */
export const loadSwapFacts = async (selection: SwapSelection): Promise<SwapFacts> => {
  const { fromCoin, toCoin, settings } = selection;
  const selectedPair = { in_token: fromCoin, out_token: toCoin };
  const addresses = [fromCoin.token_address, toCoin.token_address];
  const [prices, balance, ethBalance, recommended, gasPrice, receivedSecurity, paidSecurity] =
    await Promise.all([
      queries.fetch(WalletAccountService.getAssetPriceList(addresses.toSorted())),
      queries.fetch(WalletAccountService.getTokenBalanceInfo(fromCoin.token_address)),
      queries.fetch(WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS)),
      fetchOrError(recommendedSlippage(selectedPair)),
      queries.fetch(WalletAccountService.getGasPrice()),
      fetchSecurity(toCoin),
      fetchSecurity(fromCoin),
    ]);
  const pair = { in_token: withPrice(fromCoin, prices), out_token: withPrice(toCoin, prices) };
  const { in_token } = pair;
  const amount = selection.amountOf(balance, in_token.decimals);
  const slippage = settings.newSlippage ?? recommended.data;
  if (slippage === undefined) throw recommended.error;
  const quoteRequest = quoteRequestFor(pair, amount, slippage);
  const [quote, approval, hasPendingRequest] = await Promise.all([
    quoteRequest && fetchOrError({ ...swapQuote(quoteRequest), staleTime: 0 }),
    quoteRequest && !isEth(in_token)
      ? queries.fetch(approveStatus(quoteRequest.in_token, quoteRequest.in_amount))
      : undefined,
    quoteRequest && isUnanswered(operationLockKey, swapDedupeKeyOf(quoteRequest, selection.share)),
  ]);
  // The user already owns the paid token, so the check of the received one counts. Only in a sale for ETH, which has none, the paid
  // token's does.
  const mainSecurity = isEth(toCoin) ? paidSecurity : receivedSecurity;
  return {
    ...pair,
    amount,
    balance,
    ethBalance,
    quote: quote?.data,
    quoteError: quote?.error,
    fees: feesOf(gasPrice, settings.gasType, quote?.data?.gas_limit),
    ethPrice: gasPrice.eth_usd_price,
    approval,
    paidSecurity: paidSecurity?.data,
    receivedSecurity: receivedSecurity?.data,
    isSecurityFailed: mainSecurity?.data === undefined,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered: selection.isUnanswered ?? hasPendingRequest,
  };
};
