import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Ticker } from '@/market/ticker/Ticker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Asked {
  ticker?: Ticker;
  mode?: GridFuturesMode;
}

const invert = (price: Numeric) => {
  const exact = new SafeDecimal(price);
  return exact.isZero() ? exact : new SafeDecimal(1).div(exact);
};
/** A price that rose by a quarter fell by a fifth when turned over. */
const invertedChange = (change: number) => (change <= -1 ? 0 : -change / (1 + change));
const inverted = (price: Numeric) => invert(price).toSignificantDigits(20).toFixed();

/** A pair's ticker as it is shown: that of a coin-margined perpetual is turned over, with all that hangs on its price. */
export const parseTickerForFuturesMode = ({ ticker, mode }: Asked): Ticker | undefined => {
  if (!ticker || mode !== GridFuturesMode.coin_m) return ticker;
  const latest = invert(ticker.latest).toNumber();
  return {
    ...ticker,
    latest,
    fiat: latest,
    high: inverted(ticker.low),
    low: inverted(ticker.high),
    baseVol: ticker.quoteVol,
    quoteVol: ticker.baseVol,
    changePercent: invertedChange(ticker.changePercent),
    ntChangePercent: invertedChange(ticker.ntChangePercent),
    tzChangePercent:
      ticker.tzChangePercent === undefined ? undefined : invertedChange(ticker.tzChangePercent),
  };
};
