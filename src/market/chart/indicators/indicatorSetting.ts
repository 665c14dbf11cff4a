import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { type Action, actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { isRecord } from '@/network/values';
import { Indicator } from './Indicator';
import { type CustomIndicator, defaultIndicatorInfo } from './IndicatorConfig';
import { updateCustoms } from './updateCustoms';

/** The user's settings of candle charts. */
export interface IndicatorSetting {
  /**
   * Earlier versions had one indicator over the candles (`main`), two below them, and these three lists of parameters. The charts
   * now use `showMains`, `showSubs` and `customs` instead.
   */
  main: Indicator;
  sub1: Indicator;
  sub2: Indicator;
  maParams: number[];
  emaParams: number[];
  bollParams: number[];
  /** Parameters and colors of all indicators, also of hidden ones. */
  customs: CustomIndicator[];
  /** Visible indicators over the candles. */
  showMains: Indicator[];
  /** Visible indicators below the candles. */
  showSubs: Indicator[];
  /** Unused, like the next two fields. `chartView` has the selected style and time span. */
  chartStyle: ChartStyleEnum;
  combinedChartStyle: ChartStyleEnum;
  range: Interval;
  /** Shows the user's orders in charts of futures. `showPositions` is for futures, too. */
  showOrderInfo: boolean;
  showPositions: boolean;
  showSpotBotOrderInfo: boolean;
  showSpotManualOrderInfo: boolean;
  showSpotPositionsPrice: boolean;
  /** Shows where trailing stops of futures positions would close now. */
  trailPosition: boolean;
  /** Shows the time until the current candle closes. */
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

const hasValue = ([, value]: [string, unknown]) => value !== undefined && value !== null;

/** Replaces the whole setting. Fields that the new one lacks, such as one of an earlier version, get their default. */
export const indicatorSettingReducer = (state: IndicatorSetting, action: Action): IndicatorSetting => {
  if (!isAction(action, CHANGED) || !isRecord(action.data)) return state;
  const changes: Partial<IndicatorSetting> = Object.fromEntries(Object.entries(action.data).filter(hasValue));
  return {
    ...defaultIndicatorSetting,
    ...changes,
    customs: updateCustoms(defaultIndicatorSetting.customs, changes.customs ?? []),
    // Discards the style that an earlier version has stored: `chartView` has the selected one.
    chartStyle: ChartStyleEnum.candle,
  };
};

const indicatorSetting = defineSlice('indicatorSetting', defaultIndicatorSetting, indicatorSettingReducer);
persistSlice(indicatorSetting, (setting) => LocalStorage.setObject(storedKey, setting));

/** Pass the whole setting, as missing fields are reset to their default. */
export const changeIndicatorSetting = (setting: Partial<IndicatorSetting>) => dispatch(CHANGED, setting);

export const useIndicatorData = (): IndicatorSetting => useSlice(indicatorSetting);

/** Loads the stored setting. */
export const initIndicatorSetting = () => {
  LocalStorage.getObject<IndicatorSetting>(storedKey).subscribe((stored) => {
    if (stored) changeIndicatorSetting(stored);
  });
};
