import { Indicator } from './Indicator';

/** Indicators that can be shown below the candles, in display order. Returns a new array, which callers can change. */
export const getSupportedSubIndicator = (): Indicator[] => [
  Indicator.vol,
  Indicator.macd,
  Indicator.kdj,
  Indicator.rsi,
  Indicator.stochRsi,
  Indicator.trix,
  Indicator.obv,
  Indicator.wr,
  Indicator.cci,
  Indicator.roc,
  Indicator.dmi,
  Indicator.vr,
  Indicator.psy,
  Indicator.bias,
  Indicator.dma,
  Indicator.emv,
  Indicator.atr,
];

/** Indicators for the exchange's own charts, currently all of the above. Views use this function. */
export const getVelkorSupportedSubIndicator = (): Indicator[] => getSupportedSubIndicator();
