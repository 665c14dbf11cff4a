import { Indicator } from '@/market/chart/indicators/Indicator';
import {
  changeIndicatorSetting,
  type IndicatorSetting,
  useIndicatorData,
} from '@/market/chart/indicators/indicatorSetting';

/** Drawn over the candles. The others, called "subs", have charts of their own below. */
export const mainIndicators = [Indicator.ma, Indicator.ema, Indicator.boll, Indicator.sar];
/** More would leave too little room for the candles. */
const maxSubIndicators = 2;

/** Adds or removes an indicator. If there are more than `max` then, removes the one that was added first. */
const toggle = (visible: Indicator[], indicator: Indicator, max = Infinity): Indicator[] =>
  visible.includes(indicator)
    ? visible.filter((other) => other !== indicator)
    : [...visible, indicator].slice(-max);

/** Returns functions that show and hide indicators. */
export const useChangeIndicators = () => {
  const stored = useIndicatorData();
  const change = (changes: Partial<IndicatorSetting>) => changeIndicatorSetting({ ...stored, ...changes });
  const { showMains, showSubs } = stored;
  return {
    change,
    toggleMain: (indicator: Indicator) => change({ showMains: toggle(showMains, indicator) }),
    toggleSub: (indicator: Indicator) => change({ showSubs: toggle(showSubs, indicator, maxSubIndicators) }),
  };
};
