import { map, of } from 'rxjs';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/**
 * By which part of it the price for cards lies above the market's, as a fraction; nothing while that isn't known. Each price is
 * held to the market of its own moment.
 */
export const useCardMarkup = (coin: string, fiat: string, price: string | undefined) => {
  const { [fiat]: dollar } = useExchangeRate().rates;
  const { data } = useQuery({
    key: ['card', 'markup', coin, fiat, price],
    ask: () =>
      (coin === 'USDT' ? of(1) : queryCurrentPrice(coin, 'USDT')).pipe(
        map((market) => new SafeDecimal(orNaN(price)).div(orNaN(market)).div(orNaN(dollar)).minus(1)),
      ),
    enabled: price !== undefined && dollar !== undefined,
    keepLast: true,
  });
  return data;
};
