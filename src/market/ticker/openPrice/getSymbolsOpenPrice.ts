import { defer, map, type Observable } from 'rxjs';
import type { CoinPair } from '@/market/quotation/PairItem';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { defineRecord, id, numberOrNaN, toRecordList } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

const readPrice = defineRecord({ base: id(), quote: id(), open: numberOrNaN() });

/** Loads the opening prices of pairs by symbol. Leaves out pairs without a price. `timestamp`: start of the day in seconds. */
export const getSymbolsOpenPrice = (
  symbols: readonly CoinPair[],
  timestamp: number,
): Observable<Map<string, number>> =>
  defer(() =>
    Network.post({
      url: `${hosts().quotation}/symbol/open_price`,
      data: { symbols, timestamp },
    }),
  ).pipe(
    map((response) => {
      const prices = new Map<string, number>();
      for (const { open, ...pair } of toRecordList(response).map(readPrice))
        if (open > 0) prices.set(getSymbolKey(pair), open);
      return prices;
    }),
  );
