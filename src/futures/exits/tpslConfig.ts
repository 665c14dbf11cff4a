import { map } from 'rxjs';
import { askFutures } from '@/futures/requests';
import { type Data, dataOf, defineRecord, nested, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Minimum distances between stop-loss and liquidation price, as fractions of it: 0.001 is 0.1 %. */
export interface TPSLConfig {
  /** Closer stop-losses are rejected. */
  offsetLimit?: string;
  /** Closer stop-losses show a warning. */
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

/** Undefined while loading. */
export const useFuturesTPSLConfig = (symbol: string): TPSLConfig | undefined => {
  const { data } = useQuery({ ...tpslConfigQuestion, enabled: symbol !== '' });
  if (!data || !symbol) return undefined;
  return {
    offsetLimit: limitOf(data.sl_liqui_offset_limit, symbol),
    warningOffsetLimit: limitOf(data.sl_liqui_warning_offset_limit, symbol),
  };
};
