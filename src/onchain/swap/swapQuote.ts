import { catchError, from, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { useDebounced } from '@/component/form/useDebounced';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { convertEthToWei as toSmallestUnits } from '@/onchain/amounts';
import type { RouteQuote } from '@/onchain/records/operations';
import { WalletAccountService } from '@/onchain/requests';
import { afterTax, type SwapPair } from './swapFacts';

// A quote contains two amounts of the received token:
//
// - `out_amount` is expected at the current price, before the taxes that the tokens' contracts take.
// - `min_out_amount` has to arrive after these taxes. Otherwise the swap fails, and still costs the network fee.
//
// `useSwapRouteInfo` requests a quote for the form, and updates it. Before the swap is sent, `requireQuoteStillValid` checks that the
// confirmed minimum can still be reached.

/** Seconds for which a quote counts as current. The form then requests a new one, and an open confirmation expires. */
export const COUNT_DOWN = 12;
/** Milliseconds without typing before a quote is requested. */
const typingPause = 500;

/** `slippage` is in percent, and amounts are in the smallest unit of their token. */
type QuoteRequest = Parameters<typeof WalletAccountService.postSwapRoute>[0];

const isWholeNumber = (text: string) => /^\d+$/.test(text);

/**
 * Whether a quote matches its request, whose fields it may omit. Amounts are compared as numbers: if the server sends them as such,
 * they have lost their last digits.
 */
const isQuoteFor = (quoteRequest: QuoteRequest, quote: RouteQuote): boolean => {
  const hasSameTokens = (['in_token', 'out_token'] as const).every(
    (name) => quote[name] === '' || quote[name] === quoteRequest[name],
  );
  const hasSameAmount = quote.in_amount === '' || Number(quote.in_amount) === Number(quoteRequest.in_amount);
  const isComplete = isWholeNumber(quote.out_amount) && isWholeNumber(quote.gas_limit);
  return hasSameTokens && hasSameAmount && isComplete;
};

/** Minimum amount for the requested slippage. The server may have used its recommended one for `min_out_amount`. */
const minAmountOf = (
  { out_amount, min_out_amount, slippage }: RouteQuote,
  quoteRequest: QuoteRequest,
): string => {
  const hasRequestedSlippage = new SafeDecimal(slippage).equals(quoteRequest.slippage);
  if (hasRequestedSlippage && isWholeNumber(min_out_amount)) return min_out_amount;
  return new SafeDecimal(100)
    .minus(quoteRequest.slippage)
    .div(100)
    .times(out_amount)
    .toFixed(0, SafeDecimal.ROUND_DOWN);
};

/** Quote for a swap with the requested slippage limit. Fails if the response is for another request. */
export const swapQuote = (quoteRequest: QuoteRequest): ServerQuery<RouteQuote> => {
  const { key, queryFn } = WalletAccountService.postSwapRoute(quoteRequest);
  return {
    key,
    queryFn: () =>
      queryFn().pipe(
        map((quote) => {
          if (!isQuoteFor(quoteRequest, quote)) throw new Error($st('onchain_error'));
          // The request replaces the same fields of the response, which can be missing, rounded, or for another slippage.
          return { ...quote, ...quoteRequest, min_out_amount: minAmountOf(quote, quoteRequest) };
        }),
      ),
  };
};

/**
 * Milliseconds after which a quote is checked again before sending. A quote is up to 12 seconds old when its confirmation opens,
 * which expires after another 12, but the verification that follows can take minutes.
 */
const maxQuoteAge = 2 * COUNT_DOWN * 1000;
/** Error code: the confirmed price is no longer available. */
export const PRICE_OVER = 'E_PRICE_OVER';

/**
 * Throws if a swap would no longer reach the confirmed minimum. `tax`: percent that the tokens' contracts take, which quotes don't
 * contain.
 */
export const requireQuoteStillValid = (confirmedQuote: RouteQuote, tax: string): Observable<true> => {
  const { in_token, out_token, in_amount, slippage, quoted_at } = confirmedQuote;
  if (now() - quoted_at < maxQuoteAge) return of(true);
  return from(swapQuote({ in_token, out_token, in_amount, slippage }).queryFn()).pipe(
    map((newQuote) => afterTax(newQuote.out_amount, tax).greaterThanOrEqualTo(confirmedQuote.min_out_amount)),
    catchError(() => of(false)),
    map((isStillValid) => {
      if (!isStillValid) throw Object.assign(new Error($st('onchain_price_over')), { code: PRICE_OVER });
      return true;
    }),
  );
};

/** Request for a quote; `undefined` if data is missing, such as the decimals of a token, which are needed to convert amounts. */
export const quoteRequestFor = (
  { in_token, out_token }: Partial<SwapPair>,
  amount: string,
  slippage: string | undefined,
): QuoteRequest | undefined => {
  if (!slippage || in_token?.decimals === undefined || out_token?.decimals === undefined) return undefined;
  const in_amount = toSmallestUnits(amount, in_token.decimals);
  if (!new SafeDecimal(in_amount).greaterThan(0)) return undefined;
  return { in_token: in_token.token_address, out_token: out_token.token_address, in_amount, slippage };
};

const emptyRequest: QuoteRequest = { in_token: '', out_token: '', in_amount: '', slippage: '' };

/** Quote for the current selection. Never returns one for an earlier selection. */
export const useSwapRouteInfo = (pair: Partial<SwapPair>, amount: string, slippage: string | undefined) => {
  const quoteRequest = quoteRequestFor(pair, amount, slippage);
  const requestKey = JSON.stringify(quoteRequest);
  // While the user types, the debounced key is still that of an earlier selection.
  const hasStoppedTyping = useDebounced(requestKey, typingPause) === requestKey;
  const { data, error, isFetching, refetch } = useQuery({
    ...swapQuote(quoteRequest ?? emptyRequest),
    enabled: quoteRequest !== undefined && hasStoppedTyping,
    refetchInterval: COUNT_DOWN * 1000,
  });
  const isFailed = hasStoppedTyping && Boolean(error);
  // The first request, or another one after an error. Updates of a displayed quote don't count as loading.
  const isLoadingQuote = isFetching && (!data || isFailed);
  return {
    /** Request for the current quote, once the user has stopped typing. */
    quoteRequest: hasStoppedTyping ? quoteRequest : undefined,
    routeInfo: hasStoppedTyping && !isFailed ? data : undefined,
    error: isFailed ? error : undefined,
    loading: quoteRequest !== undefined && (!hasStoppedTyping || isLoadingQuote),
    refresh: () => void refetch(),
  };
};
