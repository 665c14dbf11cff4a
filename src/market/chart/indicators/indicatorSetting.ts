import { persistSlice } from '@/base/store/persistSlice';
import { type Action, actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';
import { Indicator } from './Indicator';
import { type CustomIndicator, defaultIndicatorInfo } from './IndicatorConfig';
import { updateCustoms } from './updateCustoms';

/** What the user wants to see on candle charts. */
export interface IndicatorSetting {
  main: Indicator;
  sub1: Indicator;
  sub2: Indicator;
  /** As earlier versions kept them: the charts go by `customs`. */
  maParams: number[];
  emaParams: number[];
  bollParams: number[];
  customs: CustomIndicator[];
  showMains: Indicator[];
  showSubs: Indicator[];
  chartStyle: ChartStyleEnum;
  combinedChartStyle: ChartStyleEnum;
  /** The span of time of a line chart. */
  range: Interval;
  showOrderInfo: boolean;
  showPositions: boolean;
  showSpotBotOrderInfo: boolean;
  showSpotManualOrderInfo: boolean;
  showSpotPositionsPrice: boolean;
  trailPosition: boolean;
  /** Until the current candle closes. */
  showCountDown: boolean;
  enableKlineVibration: boolean;
  enableYAxisScale: boolean;
}

export const defaultIndicatorSetting: IndicatorSetting = {
  main: Indicator.ma,
  sub1: Indicator.vol,
  sub2: Indicator.macd,
  maParams: [5, 10, 30],
  emaParams: [7, 25, 99],
  bollParams: [20, 2],
  customs: defaultIndicatorInfo,
  showMains: [Indicator.ma],
  showSubs: [Indicator.vol],
  chartStyle: ChartStyleEnum.candle,
  combinedChartStyle: ChartStyleEnum.candle,
  range: Interval.day,
  showOrderInfo: true,
  showPositions: true,
  showSpotBotOrderInfo: true,
  showSpotManualOrderInfo: true,
  showSpotPositionsPrice: true,
  trailPosition: false,
  showCountDown: true,
  enableKlineVibration: true,
  enableYAxisScale: true,
};

const CHANGED = actionName<Partial<IndicatorSetting>>('indicator_setting_changed');
const storedKey = 'KEY_INDICATOR_SETTING';

const isGiven = ([, value]: [string, unknown]) => value !== undefined && value !== null;

/** Completes a record that may come from an earlier version. */
export const indicatorSettingReducer = (state: IndicatorSetting, action: Action): IndicatorSetting => {
  if (!isAction(action, CHANGED) || !isRecord(action.data)) return state;
  const given: Partial<IndicatorSetting> = Object.fromEntries(Object.entries(action.data).filter(isGiven));
  return {
    ...defaultIndicatorSetting,
    ...given,
    customs: updateCustoms(defaultIndicatorSetting.customs, given.customs ?? []),
    chartStyle: ChartStyleEnum.candle,
  };
};

const indicatorSetting = defineSlice('indicatorSetting', defaultIndicatorSetting, indicatorSettingReducer);
persistSlice(indicatorSetting, (setting) => LocalStorage.setObject(storedKey, setting));

export const changeIndicatorSetting = (setting: Partial<IndicatorSetting>) => dispatch(CHANGED, setting);

export const useIndicatorData = (): IndicatorSetting => useSlice(indicatorSetting);

/** Takes up what the user chose in an earlier run. */
export const initIndicatorSetting = () => {
  LocalStorage.getObject<IndicatorSetting>(storedKey).subscribe((stored) => {
    if (stored) changeIndicatorSetting(stored);
  });
};
