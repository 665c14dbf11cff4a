/*
 * Runs `useVipGuide` with fake timers and a mocked overlay, switching the tab's visibility to
 * count how often the animation is opened.
 */
import { act, renderHook } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { showOverlay } from '@/component/overlay/overlays';
import { useVipGuide } from './useVipGuide';

vi.mock('@/component/overlay/overlays', () => ({ showOverlay: vi.fn() }));
// Answers at once with a tile whose lower edge is 300 + 110 = 410, inside the window height of 800
// set below, so the hook accepts it as visible.
vi.mock('@/platform/page/measureInApp', () => ({
  measureInApp: (_view: unknown, onMeasured: (...area: number[]) => void) => onMeasured(16, 300, 110, 110),
}));

test('the animation about a VIP card waits until its tab is visible, and plays once', () => {
  vi.useFakeTimers();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 375, height: 800, scale: 1, fontScale: 1 });
  const { rerender } = renderHook(({ isShown }) => useVipGuide({ card_type: 'VIP' }, isShown), {
    initialProps: { isShown: false },
  });
  // Longer than the hook's layout delay of 600 ms.
  const wait = () => act(() => vi.advanceTimersByTime(2000));
  wait();
  expect(showOverlay).not.toHaveBeenCalled();
  // The second `true` would play it again if the hook didn't remember the first.
  for (const isShown of [true, false, true]) {
    rerender({ isShown });
    wait();
  }
  expect(showOverlay).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
