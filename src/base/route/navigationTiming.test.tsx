import { renderHook } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { useNavigationPerf } from '@/base/spare/navigationHooks';
import { Report } from '@/network/report/Report';
import { navigate, navigationContainerRef } from './navigation';
import { NavigationRecordScene, startTiming, useFitNgvPerf } from './navigationTiming';

test('a page reports once how long it took to open after the tap', () => {
  const report = vi.spyOn(Report, 'customReport').mockReturnValue();
  const { result } = renderHook(useNavigationPerf);
  // `navigate` of this hook starts the timing itself. That of `navigation`, used below, needs `startTiming` at the tap.
  result.current.navigate('main');
  // Only the first page that opens after a tap reports a time.
  renderHook(() => useFitNgvPerf({ me: NavigationRecordScene.TAB_BOT }));
  renderHook(() => useFitNgvPerf({ me: 'other' }));
  expect(report).toHaveBeenCalledOnce();

  result.current.navigate('main');
  const page = renderHook(() => useFitNgvPerf({ me: 'bot', disableDefaultReport: true }));
  page.result.current.mannualReport((end, start) => ({ duration: end - start }));
  expect(report).toHaveBeenLastCalledWith({
    op: 'Navigation',
    type: 'bot',
    params: [{ name: 'duration', value: expect.any(Number) }],
  });
});

test('a tap that opened no new page does not count for a later one', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(navigationContainerRef, 'isReady').mockReturnValue(true);
  vi.spyOn(navigationContainerRef, 'navigate').mockReturnValue();
  const report = vi.spyOn(Report, 'customReport').mockReturnValue();
  report.mockClear();
  startTiming();
  // Too late for the tap to have opened the next page.
  vi.advanceTimersByTime(5000);
  navigate('main');
  renderHook(() => useFitNgvPerf({ me: 'other' }));
  expect(report).not.toHaveBeenCalled();

  startTiming();
  navigate('main');
  renderHook(() => useFitNgvPerf({ me: 'other' }));
  expect(report).toHaveBeenCalledOnce();
});
