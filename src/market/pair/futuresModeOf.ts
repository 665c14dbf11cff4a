import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { GridFuturesMode } from './GridFuturesMode';
import { VIRTUAL_CURRENCY } from './virtualCurrency';

/** Futures that are settled in one of these are no coin-margined ones. */
export const marginDollars: ReadonlySet<string> = new Set([VIRTUAL_CURRENCY, ...dollarCoinsFor('margin')]);

/** What a pair is margined in, by its name alone: "USDT.PERP/BTC" trades dollars for the coin that is its margin. */
export const futuresModeOf = (base: string, quote: string): GridFuturesMode => {
  const [traded = '', mark] = base.split('.');
  const isCoinMargined =
    mark === 'PERP' && marginDollars.has(traded) && quote !== '' && !marginDollars.has(quote);
  return isCoinMargined ? GridFuturesMode.coin_m : GridFuturesMode.normal;
};
