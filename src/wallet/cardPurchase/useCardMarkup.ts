import { map, of } from 'rxjs';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/**
 * Difference between the card price of a coin and its market price, as a fraction; `undefined` while loading. `price` is the card
 * price in `fiat`. The market price is loaded again for each card price, so that both prices are of the same time.
 */
export const useCardMarkup = (coin: string, fiat: string, price: string | undefined) => {
  const { [fiat]: fiatPerDollar } = useExchangeRate().rates;
  const { data } = useQuery({
    key: ['card', 'markup', coin, fiat, price],
    queryFn: () =>
      // USDT counts as one dollar.
      (coin === 'USDT' ? of(1) : queryCurrentPrice(coin, 'USDT')).pipe(
        map((marketPrice) =>
          new SafeDecimal(orNaN(price)).div(orNaN(marketPrice)).div(orNaN(fiatPerDollar)).minus(1),
        ),
      ),
    enabled: price !== undefined && fiatPerDollar !== undefined,
    keepPreviousData: true,
  });
  return data;
};
