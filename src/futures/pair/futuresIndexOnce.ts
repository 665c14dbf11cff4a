import { map, type Observable } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import { type Data, toDecimalText, toRecordList } from '@/network/answer/fields';

/**
 * Fetches index price, mark price and funding rate once, with the server's names. `base` is as in the symbol, such as "BTC.PERP".
 * `markPrice` is "NaN" if missing.
 */
export const queryFuturesIndexOnce = (
  symbol: string,
): Observable<Data & { base: string; quote: string; markPrice: string }> =>
  queryFutures('/indexes', { symbols: symbol }).pipe(
    map((response) => {
      const [index] = toRecordList(response);
      if (!index) throw { code: -1, message: 'no indexs' };
      const [base = '', quote = ''] = String(index.symbol).split('/');
      return { ...index, base, quote, markPrice: toDecimalText(index.mark_price) };
    }),
  );
