/*
 * Renders the hook that shows a time, the one that formats dates and the one that edits the
 * setting side by side, and checks that a change made through the last reaches the other two.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useDateFormatter } from './DateFormatter';
import { TimeFormatSetting } from './TimeFormatSetting';

/**
 * Built from local date parts, so the expected texts hold in whatever time zone the tests run.
 */
const time = new Date(2026, 0, 5, 15, 4, 9).getTime();

test('stores a new format, and updates all visible times', async () => {
  const shown = renderHook(() => TimeFormatSetting.useDisplayTime({ displayTime: time }));
  const texts = renderHook(useDateFormatter);
  expect(shown.result.current).toBe('2026/01/05 15:04:09');

  // `getConfig` and `setConfig` read and store the user's selection. None is stored yet.
  const setConfig = vi.fn();
  const { result } = renderHook(() =>
    TimeFormatSetting.useTimeFormatSetting({ getConfig: () => undefined, setConfig }),
  );
  await act(async () => result.current.change({ YMDFormat: 'DD.MM.YYYY' }));
  await waitFor(() => expect(shown.result.current).toBe('05.01.2026 15:04:09'));
  expect(texts.result.current.month_day(time)).toBe('05.01.');
  // The change named only the date format; the stored object also carries the current time format.
  expect(setConfig).toHaveBeenCalledWith({ YMDFormat: 'DD.MM.YYYY', HMSFormat: 'HH:mm:ss' });
  expect(result.current.setting.YMDFormat).toBe('DD.MM.YYYY');
});
