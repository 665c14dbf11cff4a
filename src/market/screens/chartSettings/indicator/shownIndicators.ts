import { Indicator } from '@/market/chart/indicators/Indicator';
import {
  changeIndicatorSetting,
  type IndicatorSetting,
  useIndicatorData,
} from '@/market/chart/indicators/indicatorSetting';

export const mainIndicators = [Indicator.ma, Indicator.ema, Indicator.boll, Indicator.sar];
/** More would leave no room for the candles. */
const mostSubIndicators = 2;

/** Shows an indicator, or hides it. Where no more than some fit, the one that was shown first makes room. */
const toggled = (shown: Indicator[], indicator: Indicator, most = Infinity): Indicator[] =>
  shown.includes(indicator)
    ? shown.filter((other) => other !== indicator)
    : [...shown, indicator].slice(-most);

/** Changes what charts show, and leaves the rest of the setting as it is. */
export const useChangeIndicators = () => {
  const stored = useIndicatorData();
  const change = (part: Partial<IndicatorSetting>) => changeIndicatorSetting({ ...stored, ...part });
  const { showMains, showSubs } = stored;
  return {
    change,
    toggleMain: (indicator: Indicator) => change({ showMains: toggled(showMains, indicator) }),
    toggleSub: (indicator: Indicator) =>
      change({ showSubs: toggled(showSubs, indicator, mostSubIndicators) }),
  };
};
