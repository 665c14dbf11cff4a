import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { GridFuturesMode } from './GridFuturesMode';
import { VIRTUAL_CURRENCY } from './virtualCurrency';

/** Margin currencies whose futures are not coin-margined, including the demo currency. */
export const dollarMarginCoins: ReadonlySet<string> = new Set([
  VIRTUAL_CURRENCY,
  ...dollarCoinsFor('margin'),
]);

/** Determines the kind of margin from a pair's name: "USDT.PERP/BTC" is margined in BTC. */
export const futuresModeOf = (base: string, quote: string): GridFuturesMode => {
  const [traded = '', suffix] = base.split('.');
  const isCoinMargined =
    suffix === 'PERP' && dollarMarginCoins.has(traded) && quote !== '' && !dollarMarginCoins.has(quote);
  return isCoinMargined ? GridFuturesMode.coin_m : GridFuturesMode.normal;
};
