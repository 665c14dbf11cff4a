import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { queryExchangeFeeRate, queryVelkorFeeRate } from '@/bot/create/checks/feeRateRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/**
 * Fee rate of a pair, as a fraction. The maker rate by default, as orders of bots wait in the order book. `VIZEDIR2` is the
 * exchange's own market.
 */
export const queryFeeRate = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  side: 'maker' | 'taker' = 'maker',
  market: string = ExchangeID.VIZEDIR2,
): ServerQuery<string> => ({
  key: ['botFeeRate', market, base, quote, side],
  queryFn: () => {
    const isOwnMarket = market.toLowerCase() === ExchangeID.VIZEDIR2;
    // For other markets, only one rate for all pairs is known.
    if (!isOwnMarket)
      return queryExchangeFeeRate(market).pipe(map((rate) => new SafeDecimal(rate).toFixed()));
    return queryVelkorFeeRate(base, quote).pipe(
      map(({ makerFeeRate, takerFeeRate }) => (side === 'maker' ? makerFeeRate : takerFeeRate)),
    );
  },
  staleTime: minute,
});

/** Milliseconds until the next attempt. Undefined once the fee rate is known. */
const retryInterval = (fee?: string) => (fee ? undefined : 10_000);

/** Fee rate for a form. Empty while loading, and for guests. Retries until it succeeds, as no bot can start without it. */
export const useFeeRate = (
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>,
  side?: 'maker' | 'taker',
): string => {
  const enabled = useAccountInfoUserId() !== undefined;
  return useQuery({ ...queryFeeRate(symbol, side), enabled, refetchInterval: retryInterval }).data ?? '';
};
