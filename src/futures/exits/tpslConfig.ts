import { map } from 'rxjs';
import { askFutures } from '@/futures/requests';
import { type Data, dataOf, defineRecord, nested, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** How close a stop-loss may come to the liquidation price, as parts of that: 0.001 is 0.1 %. */
export interface TPSLConfig {
  /** Closer is refused. */
  offsetLimit?: string;
  /** Closer deserves a warning. */
  warningOffsetLimit?: string;
}

/** By pair. */
const readLimits = defineRecord({
  sl_liqui_offset_limit: nested(dataOf),
  sl_liqui_warning_offset_limit: nested(dataOf),
});

const tpslConfigQuestion: ServerQuery<ReturnType<typeof readLimits>> = {
  key: ['futuresExitLimits'],
  ask: () => askFutures('/tpsl_config').pipe(map(readLimits)),
  freshFor: minute,
};

const limitOf = (limits: Data, symbol: string) => textOf(limits[symbol] ?? limits.DEFAULT);

/** Nothing until it is known. */
export const useFuturesTPSLConfig = (symbol: string): TPSLConfig | undefined => {
  const { data } = useQuery({ ...tpslConfigQuestion, enabled: symbol !== '' });
  if (!data || !symbol) return undefined;
  return {
    offsetLimit: limitOf(data.sl_liqui_offset_limit, symbol),
    warningOffsetLimit: limitOf(data.sl_liqui_warning_offset_limit, symbol),
  };
};
