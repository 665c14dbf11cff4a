import { Indicator } from './Indicator';

/** What can be chosen for the space below the candles, in the order of the choice. */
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

/** The same choice, for the exchange's own chart. */
export const getVelkorSupportedSubIndicator = (): Indicator[] => getSupportedSubIndicator();
