import { beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { AppStore } from '@/base/store/store';
import { indicatorValuesAreEqual } from '@/market/spare/chart';
import { ChartStyleEnum } from './ChartStyleEnum';
import { changeDefaultAreaSetting, defaultAreaSetting, initDefaultAreaSetting } from './defaultAreaSetting';
import { changeFuturePriceType, FuturePrice, futurePriceType, initFuturePriceType } from './futurePriceType';
import { Indicator } from './indicators/Indicator';
import {
  changeIndicatorSetting,
  defaultIndicatorSetting,
  initIndicatorSetting,
} from './indicators/indicatorSetting';
import { updateCustoms } from './indicators/updateCustoms';
import { Interval } from './Interval';

const read = () => AppStore.getState().indicatorSetting;
/** The twelve values of an indicator. Missing ones are 50, 51 and so on, like the defaults in the test of conversions. */
const twelve = (...values: number[]) => Array.from({ length: 12 }, (_, i) => values[i] ?? 50 + i);

beforeEach(() => {
  for (const key of ['KEY_INDICATOR_SETTING', 'KEY_FUTURE_PRICE_TYPE', 'KEY_DEFAULT_AREA_SETTING'])
    LocalStorage.removeItem(key);
});

test('completes and stores a setting of an earlier version, and resets it to candles', () => {
  // Earlier versions stored fewer fields. The selected style is now stored in `chartView`, so it is always reset here.
  changeIndicatorSetting({ chartStyle: ChartStyleEnum.line, showPositions: false });
  expect(read()).toEqual({ ...defaultIndicatorSetting, showPositions: false });
  const listener = vi.fn();
  LocalStorage.getObject('KEY_INDICATOR_SETTING').subscribe(listener);
  expect(listener).toHaveBeenCalledExactlyOnceWith(read());
});

test('loads the stored setting after a restart', () => {
  changeIndicatorSetting({});
  expect(read()).toEqual(defaultIndicatorSetting);
  // `null` is replaced by the default.
  LocalStorage.setObject('KEY_INDICATOR_SETTING', { showMains: [Indicator.boll], main: null });
  initIndicatorSetting();
  expect(read()).toEqual({ ...defaultIndicatorSetting, showMains: [Indicator.boll] });
});

// Earlier versions stored RSI with three periods and two thresholds, and StochRsi with three values. Unused values are 0 now.
test.each([
  ['an old RSI', Indicator.rsi, [5, 10, 20, 80, 20], [5, 10, 20, 0, 0, 0, 0, 0, 0, 0, 80, 20]],
  ['an old StochRsi', Indicator.stochRsi, [9, 4, 5], [9, 4, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0]],
  ['an unknown layout', Indicator.stochRsi, [1, 2, 3, 4], twelve(1, 2, 3, 4)],
  [
    'a longer list',
    Indicator.rsi,
    Array.from({ length: 14 }, (_, i) => i),
    twelve(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11),
  ],
  ['an empty list', Indicator.rsi, [], twelve()],
])('converts %s to the current layout', (_name, indicator, values, expected) => {
  const standard = { indicator, values: twelve(), colors: ['#111111'] };
  const removedIndicator = { indicator: Indicator.cr, values: [1] };
  expect(updateCustoms([standard], [removedIndicator, { indicator, values }])).toEqual([
    { ...standard, values: expected },
  ]);
});

test('compares settings by indicator, and only fields that both define', () => {
  const ma = { indicator: Indicator.ma, values: [5, 10] };
  const ema = { indicator: Indicator.ema, values: [7], colors: ['#111111'] };
  expect(
    indicatorValuesAreEqual(
      [ma, ema],
      [
        { ...ema, colors: undefined },
        { ...ma, disables: [true] },
      ],
    ),
  ).toBe(true);
  expect(indicatorValuesAreEqual([ma, ema], [ma, { ...ema, colors: ['#222222'] }])).toBe(false);
  expect(indicatorValuesAreEqual([ma, ema], [ma, { ...ema, values: [8] }])).toBe(false);
  expect(indicatorValuesAreEqual([ma, ema], [ma])).toBe(false);
});

test('stores the price type of futures charts when it changes, and loads it after a restart', () => {
  const write = vi.spyOn(LocalStorage, 'set');
  // It is the latest price by default, so this changes nothing.
  changeFuturePriceType(FuturePrice.latest_price);
  expect(write).not.toHaveBeenCalled();
  changeFuturePriceType(FuturePrice.mark_price);
  expect(write).toHaveBeenCalledOnce();
  // A damaged value is ignored, and a missing one is the latest price.
  LocalStorage.set('KEY_FUTURE_PRICE_TYPE', 'damaged');
  initFuturePriceType();
  expect(futurePriceType.read()).toBe(FuturePrice.mark_price);
  LocalStorage.removeItem('KEY_FUTURE_PRICE_TYPE');
  initFuturePriceType();
  expect(futurePriceType.read()).toBe(FuturePrice.latest_price);
});

test('ignores unknown stored intervals', () => {
  changeDefaultAreaSetting({ default1: Interval.minute });
  LocalStorage.setObject('KEY_DEFAULT_AREA_SETTING', { default1: '2w', default2: Interval.month, other: 1 });
  initDefaultAreaSetting();
  // "2w" is unknown, so `default1` keeps its minute. `default2` is restored, and the others have their defaults.
  expect(Object.values(defaultAreaSetting.read())).toEqual(['1m', '1M', '4h', '1d', '7d']);
});
