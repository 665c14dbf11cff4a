import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Perpetual {
  /** Formatted liquidation price. Undefined for bots without leverage. */
  liquidation?: string;
  /** Current price. */
  price?: string;
}

/** Summary of an arbitrage bot for the confirmation. */
export const arbitrageSummary = (
  { fsaParams: request = {} }: OrderRequest,
  { liquidation, price }: Perpetual,
): Summary => {
  const coin = coinName(String(request.spotQuote));
  const hasLeverage = liquidation !== undefined;
  return {
    // The liquidation price is calculated from this one, so the confirmation is only valid near it.
    startPrice: hasLeverage ? price : undefined,
    rows: [
      {
        // The message after the start finds the investment by this id.
        about: 'invested',
        title: $st('bot_grid_confirm_invest'),
        value: formatRequestNumber(request.investment, { precision: 8, coin }),
      },
      {
        title: $st('bot_leverage_title'),
        value: hasLeverage ? `${String(request.leverage)}x` : undefined,
      },
      { title: $st('futures_grid_liquidation'), value: liquidation },
      // `price_diff_limit` is the worst price difference at which the bot may start: a fraction, negative for a loss.
      {
        title: $st('arbitrage_loss'),
        value: formatRequestNumber(new SafeDecimal(String(request.price_diff_limit)).negated().toFixed(), {
          style: 'percent',
          precision: 2,
        }),
      },
    ],
    notes: request.auto_settlement === true ? [$st('arbitrage_sell_daily', { coin })] : [],
  };
};
