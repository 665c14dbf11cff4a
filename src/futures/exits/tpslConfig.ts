import { map } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import { type Data, defineRecord, nested, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Minimum distances of a stop-loss from the liquidation price, as fractions of that price: 0.001 is 0.1 %. */
export interface TPSLConfig {
  /** Closer stop-losses are rejected. */
  offsetLimit?: string;
  /** Closer stop-losses show a warning. */
  warningOffsetLimit?: string;
}

/** By pair. `DEFAULT` applies to all other pairs. */
const readLimits = defineRecord({
  sl_liqui_offset_limit: nested(toRecordOrEmpty),
  sl_liqui_warning_offset_limit: nested(toRecordOrEmpty),
});

const tpslConfigQuery: ServerQuery<ReturnType<typeof readLimits>> = {
  key: ['futuresExitLimits'],
  queryFn: () => queryFutures('/tpsl_config').pipe(map(readLimits)),
  staleTime: minute,
};

const limitOf = (limits: Data, symbol: string) => toOptionalText(limits[symbol] ?? limits.DEFAULT);

/** Undefined while loading. */
export const useFuturesTPSLConfig = (symbol: string): TPSLConfig | undefined => {
  const { data } = useQuery({ ...tpslConfigQuery, enabled: symbol !== '' });
  if (!data || !symbol) return undefined;
  return {
    offsetLimit: limitOf(data.sl_liqui_offset_limit, symbol),
    warningOffsetLimit: limitOf(data.sl_liqui_warning_offset_limit, symbol),
  };
};
