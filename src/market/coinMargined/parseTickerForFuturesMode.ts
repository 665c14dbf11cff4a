import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Ticker } from '@/market/ticker/Ticker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Options {
  ticker?: Ticker;
  mode?: GridFuturesMode;
}

const invert = (price: Numeric) => {
  const exact = new SafeDecimal(price);
  return exact.isZero() ? exact : new SafeDecimal(1).div(exact);
};
/** Change of 1 ÷ price: if a price rises by 25%, its inverse falls by 20%. 0 if the price has no inverse, as it fell to 0. */
const invertedChange = (change: number) => (change <= -1 ? 0 : -change / (1 + change));
const invertedText = (price: Numeric) => invert(price).toSignificantDigits(20).toFixed();

/**
 * Returns a ticker as displayed. Coin-margined pairs are traded as dollars priced in the coin, such as 0.00002 BTC. Users expect
 * the price of the coin in dollars, so prices, volumes and changes are inverted.
 */
export const parseTickerForFuturesMode = ({ ticker, mode }: Options): Ticker | undefined => {
  if (!ticker || mode !== GridFuturesMode.coin_m) return ticker;
  const latest = invert(ticker.latest).toNumber();
  return {
    ...ticker,
    latest,
    // The price in dollars, which the inverted price already is.
    fiat: latest,
    high: invertedText(ticker.low),
    low: invertedText(ticker.high),
    baseVol: ticker.quoteVol,
    quoteVol: ticker.baseVol,
    // The displayed change: one of the two below, depending on the user's settings.
    changePercent: invertedChange(ticker.changePercent),
    // In the last 24 hours.
    ntChangePercent: invertedChange(ticker.ntChangePercent),
    // Since midnight in the selected time zone.
    tzChangePercent:
      ticker.tzChangePercent === undefined ? undefined : invertedChange(ticker.tzChangePercent),
  };
};
