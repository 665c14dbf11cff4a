import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { martingaleSummary } from '@/bot/screens/create/martingale/martingaleSummary';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Estimates {
  startPrice: string;
  /** Formatted liquidation price. Undefined if it is unknown. */
  liquidation?: string;
  liquidationPrice: LiquidationPrice;
  /** Loss at which the bot ends, in percent. Empty without a stop-loss. */
  maxLoss: string | undefined;
}

/**
 * Contents of the confirmation for a new futures martingale, a bot that enlarges its position while the price moves against it.
 * Adds the margin and the risk to the summary of all martingales.
 */
export const futuresMartingaleSummary = (
  request: OrderRequest,
  symbol: ExchangeSymbol,
  { startPrice, liquidation, liquidationPrice, maxLoss }: Estimates,
): Summary => {
  const baseSummary = martingaleSummary(request, symbol);
  const margin = formatRequestNumber(request.gridProParam?.extra_margin, {
    precision: investmentDecimals(symbol),
    coin: symbol.quoteDisplay,
  });
  return {
    ...baseSummary,
    startPrice,
    rows: [
      ...baseSummary.rows,
      { title: $st('grid_futures_dynamic_margin'), value: margin },
      { about: 'liquidation', title: $st('futures_grid_liquidation'), value: liquidation },
    ],
    // Removes the note of `martingaleSummary` that there is no stop-loss. `risk` then says when the bot is liquidated.
    notes: [],
    risk: {
      coin: symbol.baseDisplay,
      liquidation: [liquidationPrice],
      stopLoss: isPositive(maxLoss)
        ? { text: $num(new SafeDecimal(maxLoss).div(100), { style: 'percent', precision: 2 }) }
        : undefined,
    },
  };
};
