import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import type { Question } from '@/network/query/cache';
import { type Data, textOf } from '@/trade_api/orders/fields';
import { askFutures } from '../account/requests';

/** How close a stop-loss may come to the liquidation price, as parts of that: 0.001 is 0.1 %. */
export interface TPSLConfig {
  /** Closer is refused. */
  offsetLimit?: string;
  /** Closer deserves a warning. */
  warningOffsetLimit?: string;
}

const tpslConfigQuestion: Question<Data> = {
  key: ['futuresExitLimits'],
  ask: () => askFutures<Data>('/tpsl_config'),
  freshFor: 60_000,
};

const limitOf = (limits: unknown, symbol: string) =>
  isRecord(limits) ? textOf(limits[symbol] ?? limits.DEFAULT) : undefined;

/** Nothing until it is known. */
export const useFuturesTPSLConfig = (symbol: string): TPSLConfig | undefined => {
  const { data } = useQuery({ ...tpslConfigQuestion, enabled: symbol !== '' });
  if (!data || !symbol) return undefined;
  return {
    offsetLimit: limitOf(data.sl_liqui_offset_limit, symbol),
    warningOffsetLimit: limitOf(data.sl_liqui_warning_offset_limit, symbol),
  };
};
