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

/** Returns a ticker as displayed: prices, volumes and changes of coin-margined pairs are inverted. */
export const parseTickerForFuturesMode = ({ ticker, mode }: Options): Ticker | undefined => {
  if (!ticker || mode !== GridFuturesMode.coin_m) return ticker;
  const latest = invert(ticker.latest).toNumber();
  return {
    ...ticker,
    latest,
    // The displayed price is in dollars.
    fiat: latest,
    high: invertedText(ticker.low),
    low: invertedText(ticker.high),
    baseVol: ticker.quoteVol,
    quoteVol: ticker.baseVol,
    // `nt…` is the change in 24 hours, `tz…` the one since midnight in the selected time zone. The first field is the
    // displayed one of them.
    changePercent: invertedChange(ticker.changePercent),
    ntChangePercent: invertedChange(ticker.ntChangePercent),
    tzChangePercent:
      ticker.tzChangePercent === undefined ? undefined : invertedChange(ticker.tzChangePercent),
  };
};
