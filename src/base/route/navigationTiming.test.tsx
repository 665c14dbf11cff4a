import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { Report } from '@/network/report/Report';
import { NavigationRecordScene, useFitNgvPerf } from './navigationTiming';
import { useNavigationPerf } from '../spare/routes';

test('a page tells once how long it took since the tap that opened it', () => {
  const report = vi.spyOn(Report, 'customReport').mockReturnValue();
  const { result } = renderHook(useNavigationPerf);
  result.current.navigate('main');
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
