/*
 * Checks a countdown hook, two kinds of warning and a filter sheet through what a user sees:
 * roles, texts and callbacks. The countdown runs on fake time, while the other tests drive the
 * rendered components with real timers. Within one test, later renders are added to the same
 * document unless the earlier one is unmounted, and some checks rely on this.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useLastingTime } from './useLastingTime';
import { ScreenView } from './usStocks/ScreenView';
import { DynamicTickerTips } from './warning/DynamicTickerTips';
import { WarningLocal } from './warning/WarningLocal';

// Fake timers left on by the first test would stall the clicks of the later ones, as `userEvent`
// waits on a timer between its steps.
afterEach(() => vi.useRealTimers());

test('counts down every second, and stops at the end', () => {
  vi.useFakeTimers();
  const hook = renderHook(({ time }) => useLastingTime(time), {
    // One day and two seconds.
    initialProps: { time: Date.now() + 86_402_000 },
  });
  expect(hook.result.current).toEqual({
    ended: false,
    lastingDate: { day: '01', hour: '00', minute: '00', second: '02' },
  });
  // `act` applies the state update of the tick before the next check: 86,401 seconds are left, so
  // the seconds go from 02 to 01.
  act(() => vi.advanceTimersByTime(1000));
  expect(hook.result.current.lastingDate?.second).toBe('01');
  // An end time one millisecond in the past ends the running countdown.
  hook.rerender({ time: Date.now() - 1 });
  // After the end, the hook returns numbers instead of texts.
  expect(hook.result.current).toEqual({
    ended: true,
    lastingDate: { day: 0, hour: 0, minute: 0, second: 0 },
  });
  // The hook must clear its timer at the end, not only when it is unmounted.
  expect(vi.getTimerCount()).toBe(0);
});

test('a dismissed warning stays hidden, others are shown', async () => {
  const user = userEvent.setup();
  const page = render(<DynamicTickerTips menuId="SpotInnovationZone" />);
  await user.click(screen.getByRole('button', { name: 'Close' }));
  expect(screen.queryByRole('note')).toBeNull();
  // Unmounting discards the component's state, so the next render of the same menu shows that the
  // dismissal is kept elsewhere.
  page.unmount();
  render(<DynamicTickerTips menuId="SpotInnovationZone" />);
  expect(screen.queryByRole('note')).toBeNull();
  render(<DynamicTickerTips menuId="RWA_US_STOCK_TOKEN" />);
  expect(screen.getByRole('note').textContent).toMatch(/US stocks/);
});

test('a warning without a storage `id` has no close button, and is shown only with `visible`', () => {
  render(<WarningLocal text="a" />);
  expect(screen.queryByRole('note')).toBeNull();
  // The first warning is still mounted. `getByRole` throws on two matches, so this also shows that
  // it stays hidden.
  render(<WarningLocal text="a" visible />);
  expect(screen.getByRole('note')).toBeDefined();
  expect(screen.queryByRole('button')).toBeNull();
});

test('the filters start with one for all stocks, and report the selection', async () => {
  const onSelectStrChange = vi.fn();
  render(
    <>
      <ScreenView
        isUsCoins
        dataList={['us_stock_sec']}
        selectStr="us_stock_sec"
        onSelectStrChange={onSelectStrChange}
      />
      <SheetsForTests />
    </>,
  );
  await userEvent.click(screen.getByRole('button'));
  // The filter for all stocks, which is added to those of `dataList`.
  await userEvent.click(screen.getAllByRole('radio')[0]!);
  // Comparing all calls proves that one tap reports exactly once, with the text id alone.
  expect(onSelectStrChange.mock.calls).toEqual([['us_stock_popup_all']]);
});
