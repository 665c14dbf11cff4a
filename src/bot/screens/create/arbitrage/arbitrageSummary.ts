import { $st } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Perpetual {
  /** Undefined without leverage. */
  liquidation?: string;
  price?: string;
}

/** Summary of an arbitrage bot for the confirmation. */
export const arbitrageSummary = (
  { fsaParams: sent = {} }: OrderRequest,
  { liquidation, price }: Perpetual,
): Summary => {
  const coin = coinName(String(sent.spotQuote));
  return {
    startsAt: liquidation === undefined ? undefined : price,
    rows: [
      {
        about: 'invested',
        title: $st('bot_grid_confirm_invest'),
        value: formatRequestNumber(sent.investment, { precision: 8, coin }),
      },
      {
        title: $st('bot_leverage_title'),
        value: liquidation === undefined ? undefined : `${String(sent.leverage)}x`,
      },
      { title: $st('futures_grid_liquidation'), value: liquidation },
      {
        title: $st('arbitrage_loss'),
        value: formatRequestNumber(new SafeDecimal(String(sent.price_diff_limit)).negated().toFixed(), {
          style: 'percent',
          precision: 2,
        }),
      },
    ],
    notes: sent.auto_settlement === true ? [$st('arbitrage_sell_daily', { coin })] : [],
  };
};
