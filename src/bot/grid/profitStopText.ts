import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import type { Numeric } from '@/network/number/SafeDecimal';

const byProfit: ReadonlySet<unknown> = new Set([GridStopType.profit_amount, GridStopType.profit_ratio]);
/** Whether a stop's level is no price. */
export const isProfitStop = (kind: unknown): kind is GridStopType => byProfit.has(kind);

/** A stop that goes by the profit, in its coin or as a share of the investment: "PnL -10%". */
export const profitStopText = (level: Numeric, kind: string, coin: string): string =>
  `${$st('trade_wallet_degen_pnl')} ${
    kind === GridStopType.profit_ratio
      ? $num(level, { style: 'percent', sign: 'always', precision: 2 })
      : $num(level, { precision: 8, sign: 'always', coin })
  }`;
