import { catchError, from, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { useRested } from '@/component/form/useRested';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { convertEthToWei } from '@/onchain/amounts';
import type { RouteQuote } from '@/onchain/records/operations';
import { WalletAccountService } from '@/onchain/requests';
import type { SwapPair } from './swapFacts';

/** Seconds after which a quote is asked for anew, while it is looked at, and for which it can be confirmed. */
export const COUNT_DOWN = 12;
/** Milliseconds without a key, after which an amount is asked for. */
const pause = 500;

type Asked = Parameters<typeof WalletAccountService.postSwapRoute>[0];

const isUnits = (text: string) => /^\d+$/.test(text);

/** The service need not say again what it was asked. As a number, an amount comes back without its last digits. */
const isAnswerTo = (asked: Asked, quote: RouteQuote): boolean =>
  (['in_token', 'out_token'] as const).every((name) => quote[name] === '' || quote[name] === asked[name]) &&
  (quote.in_amount === '' || Number(quote.in_amount) === Number(asked.in_amount)) &&
  [quote.out_amount, quote.gas_limit].every(isUnits);

/** The least that comes back: the service may have reckoned it with the slippage that it recommends. */
const leastOf = ({ out_amount, min_out_amount, slippage }: RouteQuote, asked: Asked): string =>
  isUnits(min_out_amount) && new SafeDecimal(slippage).equals(asked.slippage)
    ? min_out_amount
    : new SafeDecimal(100)
        .minus(asked.slippage)
        .div(100)
        .times(out_amount)
        .toFixed(0, SafeDecimal.ROUND_DOWN);

/** What a swap would bring, with the slippage that was chosen. An answer to another question is none. */
export const swapQuote = (asked: Asked): Question<RouteQuote> => {
  const { key, ask } = WalletAccountService.postSwapRoute(asked);
  return {
    key,
    ask: () =>
      ask().pipe(
        map((quote) => {
          if (!isAnswerTo(asked, quote)) throw new Error($st('onchain_error'));
          return { ...quote, ...asked, min_out_amount: leastOf(quote, asked) };
        }),
      ),
  };
};

/** By then a price is looked at again before it is sent: a proof can take minutes. */
const sureFor = 2 * COUNT_DOWN * 1000;
/** The price that was confirmed can't be had any more. */
export const PRICE_OVER = 'E_PRICE_OVER';

/** Whether the least that the user has agreed to would still come of a swap: the network takes its fee in any case. */
export const stillHolds = ({ quoted_at, ...quote }: RouteQuote): Observable<true> => {
  if (now() - quoted_at < sureFor) return of(true);
  const { in_token, out_token, in_amount, slippage, min_out_amount } = quote;
  return from(swapQuote({ in_token, out_token, in_amount, slippage }).ask()).pipe(
    map(({ out_amount }) => new SafeDecimal(out_amount).greaterThanOrEqualTo(min_out_amount)),
    catchError(() => of(false)),
    map((holds) => {
      if (!holds) throw Object.assign(new Error($st('onchain_price_over')), { code: PRICE_OVER });
      return true;
    }),
  );
};

/**
 * What the service is asked; nothing while something of it is missing. Without the decimals of both tokens, neither amount can
 * be trusted.
 */
export const askedFor = (
  { in_token, out_token }: Partial<SwapPair>,
  amount: string,
  slippage: string | undefined,
): Asked | undefined => {
  if (!slippage || in_token?.decimals === undefined || out_token?.decimals === undefined) return undefined;
  const in_amount = convertEthToWei(amount, in_token.decimals);
  if (!new SafeDecimal(in_amount).greaterThan(0)) return undefined;
  return { in_token: in_token.token_address, out_token: out_token.token_address, in_amount, slippage };
};

const nothing: Asked = { in_token: '', out_token: '', in_amount: '', slippage: '' };

/** The quote for what is chosen at the moment, and never the one for something else. */
export const useSwapRouteInfo = (pair: Partial<SwapPair>, amount: string, slippage: string | undefined) => {
  const asked = askedFor(pair, amount, slippage);
  const question = JSON.stringify(asked);
  const isRested = useRested(question, pause) === question;
  const { data, error, isFetching, refetch } = useQuery({
    ...swapQuote(asked ?? nothing),
    enabled: asked !== undefined && isRested,
    pollEvery: COUNT_DOWN * 1000,
  });
  const isFailed = isRested && Boolean(error);
  return {
    /** What is asked for, once the amount stands. */
    asked: isRested ? asked : undefined,
    routeInfo: isRested && !isFailed ? data : undefined,
    error: isFailed ? error : undefined,
    loading: asked !== undefined && (!isRested || (isFetching && (!data || isFailed))),
    refresh: () => void refetch(),
  };
};
