import { type IndicatorTemplate, type KLineData, registerIndicator } from 'klinecharts';

/** Moving average of the last `count` values. Undefined while there are fewer values. */
const averages = (values: (number | undefined)[], count: number) =>
  values.map((_value, i) => {
    const last = values.slice(Math.max(0, i - count + 1), i + 1).filter((value) => value !== undefined);
    return last.length < count ? undefined : last.reduce((sum, value) => sum + value, 0) / count;
  });

/** Smoothed moving average: each new value has a weight of 1/count. The first `count` values have equal weights. */
const smooth = (values: number[], count: number) => {
  let level = 0;
  return values.map((value, i) => {
    const divisor = Math.min(i + 1, count);
    level += (value - level) / divisor;
    return i + 1 < count ? undefined : level;
  });
};

const trueRanges = (bars: KLineData[]) =>
  bars.map(({ high, low }, i) => {
    const previousClose = bars[i - 1]?.close;
    return previousClose === undefined
      ? high - low
      : Math.max(high, previousClose) - Math.min(low, previousClose);
  });

const averageTrueRange: IndicatorTemplate<{ atr?: number }, number> = {
  name: 'ATR',
  shortName: 'ATR',
  // `IndicatorPanes` sets the decimals, as they depend on the pair.
  series: 'price',
  calcParams: [14],
  figures: [{ key: 'atr', title: 'ATR: ', type: 'line' }],
  calc: (bars, { calcParams: [period = 14] }) => smooth(trueRanges(bars), period).map((atr) => ({ atr })),
};

/** Relative strength index (RSI), from 0 to 100. */
const relativeStrengths = (bars: KLineData[], period: number) => {
  const changes = bars.map(({ close }, i) => close - (bars[i - 1]?.close ?? close));
  const gains = smooth(
    changes.map((change) => Math.max(0, change)),
    period,
  );
  const moves = smooth(changes.map(Math.abs), period);
  return gains.map((gain, i) => {
    const move = moves[i];
    if (gain === undefined || move === undefined) return undefined;
    const hasMoved = move !== 0;
    return hasMoved ? (gain / move) * 100 : 0;
  });
};

/** Position of each value between the lowest and the highest of the last `period` values, in percent. */
const stochastic = (values: (number | undefined)[], period: number) =>
  values.map((value, i) => {
    const last = values.slice(Math.max(0, i - period + 1), i + 1).filter((present) => present !== undefined);
    if (value === undefined || last.length < period) return undefined;
    const lowest = Math.min(...last);
    const range = Math.max(...last) - lowest;
    const areAllEqual = range === 0;
    return areAllEqual ? 0 : ((value - lowest) / range) * 100;
  });

const stochasticStrength: IndicatorTemplate<{ k?: number; d?: number }, number> = {
  name: 'STOCH_RSI',
  shortName: 'StochRsi',
  calcParams: [14, 3, 3],
  precision: 2,
  figures: [
    { key: 'k', title: 'K: ', type: 'line' },
    { key: 'd', title: 'D: ', type: 'line' },
  ],
  calc: (bars, { calcParams: [period = 14, smoothK = 3, smoothD = 3] }) => {
    const k = averages(stochastic(relativeStrengths(bars, period), period), smoothK);
    const d = averages(k, smoothD);
    return k.map((value, i) => ({ k: value, d: d[i] }));
  },
};

/** Adds indicators that the chart library lacks. `indicatorNames` refers to them by their `name`. */
export const registerCustomIndicators = () => {
  registerIndicator(averageTrueRange);
  registerIndicator(stochasticStrength);
};
