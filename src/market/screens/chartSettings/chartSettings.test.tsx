/*
 * Tests the chart's settings from plain functions up to the sheets: the interval tabs, the
 * selected interval, the choice of indicators and the notice about the average price. The first
 * two tests call functions directly, while the others render components and click through them as
 * a user would, then check the stored setting or the recorded calls.
 */
import { render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { DataReportTool } from '@/base/report/DataReportTool';
import { LocalStorage } from '@/base/store/LocalStorage';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { defaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import { Indicator } from '@/market/chart/indicators/Indicator';
import {
  changeIndicatorSetting,
  defaultIndicatorSetting,
  useIndicatorData,
} from '@/market/chart/indicators/indicatorSetting';
import { Interval } from '@/market/chart/Interval';
import { currentValueOf } from '@/network/store/currentValueOf';
import { assignInterval } from './intervals/assignInterval';
import { changeKlineInterval, klineInterval } from './intervals/selectedInterval';
import { KlineIndicatorSetting } from './sheet/KlineIndicatorSetting';
import { PositionPriceTip } from './sheet/PositionPriceTip';

test('selecting an interval that is already a tab swaps the two tabs', () => {
  // By default, the first tab is 15 minutes, and the fourth one day.
  const tabs = defaultAreaSetting.read();
  expect(assignInterval(tabs, 'default1', Interval.day)).toEqual({
    ...tabs,
    default1: Interval.day,
    default4: Interval.minute_15,
  });
  // One minute isn't among the default tabs, so there is nothing to swap and only the first tab
  // changes.
  expect(assignInterval(tabs, 'default1', Interval.minute)).toEqual({ ...tabs, default1: Interval.minute });
});

test('stores the selected interval', () => {
  changeKlineInterval(Interval.hour_4);
  // The change must reach both the value in use and the one in storage, and the test doesn't wait
  // for either.
  expect(klineInterval.read()).toBe(Interval.hour_4);
  expect(currentValueOf(LocalStorage.get('KEY_KLINE_INTERVAL'))).toBe(Interval.hour_4);
});

test('limits the indicators below the candles to two, and stores only what the user has changed', async () => {
  const user = userEvent.setup();
  // Earlier versions of the app stored `sub1`. The sheet ignores it, and must not change it.
  changeIndicatorSetting({ ...defaultIndicatorSetting, sub1: Indicator.kdj });
  render(<KlineIndicatorSetting enableShowOrder={false} hideAction={() => {}} />);
  // MA and VOL are enabled by default. RSI is the third indicator below the candles, and replaces VOL.
  for (const name of ['MACD', 'RSI', 'BOLL']) await user.click(screen.getByRole('checkbox', { name }));
  // The lower indicators go from VOL to VOL and MACD, then to MACD and RSI. BOLL joins MA without
  // pushing anything out. `toMatchObject` ignores the fields that aren't named here.
  expect(renderHook(useIndicatorData).result.current).toMatchObject({
    sub1: Indicator.kdj,
    showMains: [Indicator.ma, Indicator.boll],
    showSubs: [Indicator.macd, Indicator.rsi],
  });
});

test('offers to change the average price only if the coin is known', async () => {
  const user = userEvent.setup();
  const report = vi.spyOn(DataReportTool, 'reportEvent');
  const hideAction = vi.fn();
  const aboutButton = () => screen.getByRole('button', { name: 'About your average price' });
  // Rendered apart from the tip, so rerendering the tip leaves the host mounted.
  render(<OverlayHost />);
  const { rerender } = render(<PositionPriceTip symbol={{}} hideAction={hideAction} />);
  await user.click(aboutButton());
  await screen.findByText(/average price of what you hold/);
  // Comes after the wait for the notice. Before that, the text would be missing in any case, and
  // the check would prove nothing.
  expect(screen.queryByText('Change the price you paid')).toBeNull();
  // There is no second click on the button: the open notice must pick up the coin from the new
  // props.
  rerender(<PositionPriceTip symbol={{ base: 'BTC', baseDisplay: 'BTC' }} hideAction={hideAction} />);
  await user.click(await screen.findByText('Change the price you paid'));
  // Both were called once, `hideAction` without arguments.
  expect([report.mock.calls, hideAction.mock.calls]).toEqual([[['display_spot_position_note']], [[]]]);
});
