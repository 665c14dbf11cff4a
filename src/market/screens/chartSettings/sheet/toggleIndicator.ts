import type { Indicator } from '@/market/chart/Indicator';

/** Shows an indicator, or hides it. Where no more than some fit, the one that was shown first makes room. */
export const toggleIndicator = (shown: Indicator[], indicator: Indicator, most = Infinity): Indicator[] =>
  shown.includes(indicator)
    ? shown.filter((other) => other !== indicator)
    : [...shown, indicator].slice(-most);
