import { of } from 'rxjs';
import { vi } from 'vitest';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';

/** Makes the ticker service return the prices that a test has put into the stream. */
export const mockTickerService = () => {
  const { post } = Network;
  vi.spyOn(Network, 'post').mockImplementation((options) => {
    if (!options.url.endsWith('/get_tickers_index')) return post(options);
    // `mbq` lists the requested pairs.
    const rows = toRecordList(toRecordOrEmpty(options.data).mbq).map((row) => {
      const pair = { base: String(row.base), quote: String(row.quote) };
      return { ...row, price: getTickerSocket().tickersOf(pair).get(getSymbolKey(pair))?.latest };
    });
    return of(rows);
  });
};
