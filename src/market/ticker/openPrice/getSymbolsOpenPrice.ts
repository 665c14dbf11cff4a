import { defer, map, type Observable } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { getSymbolKey } from '../symbolKey';

export interface Coins {
  base: string;
  quote: string;
}

interface WireOpenPrice extends Coins {
  open?: number | string | null;
}

const isWireOpenPrice = (value: unknown): value is WireOpenPrice =>
  isRecord(value) && typeof value.base === 'string' && typeof value.quote === 'string';

/** The prices at which pairs opened a day, by symbol. A pair without one is missing. */
export const getSymbolsOpenPrice = (
  symbols: readonly Coins[],
  timestamp: number,
): Observable<Map<string, number>> =>
  defer(() =>
    Network.post<unknown>({
      url: `${getTradeDependencyInstance().getRunTimeHost().quotation}/symbol/open_price`,
      data: { symbols, timestamp },
    }),
  ).pipe(
    map((reply) => {
      const prices = new Map<string, number>();
      for (const item of Array.isArray(reply) ? reply : []) {
        const price = isWireOpenPrice(item) ? Number(item.open) : 0;
        if (price > 0) prices.set(getSymbolKey(item), price);
      }
      return prices;
    }),
  );
