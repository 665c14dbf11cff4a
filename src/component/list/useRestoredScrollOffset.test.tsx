import type { FlashListRef } from '@shopify/flash-list';
import { renderHook } from '@testing-library/react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { expect, test, vi } from 'vitest';
import { useRestoredScrollOffset } from './useRestoredScrollOffset';

test('restores the scroll position whenever the page is shown again, including the top', async () => {
  // The scroll position of the list, and the largest possible one.
  let [offset, end] = [0, 3000];
  const scrollToOffset = vi.fn((to: { offset: number }) => {
    offset = Math.min(to.offset, end);
  });
  const getAbsoluteLastScrollOffset = () => offset;
  const partialList: Partial<FlashListRef<string>> = { scrollToOffset, getAbsoluteLastScrollOffset };
  const list = { current: partialList as FlashListRef<string> };
  const { onLayout, onScroll } = renderHook(() => useRestoredScrollOffset(list)).result.current;
  /** Browsers give hidden pages a height of 0. */
  const resize = (height: number) => onLayout({ nativeEvent: { layout: { height } } } as LayoutChangeEvent);
  const scroll = (y: number, height = 600) =>
    onScroll({
      nativeEvent: { contentOffset: { y }, layoutMeasurement: { height } },
    } as NativeSyntheticEvent<NativeScrollEvent>);
  resize(600);
  scroll(3000);
  // Browsers report their own scrolling before the page is known to be hidden or visible.
  scroll(0, 0);
  resize(0);
  scroll(0);
  expect(scrollToOffset).not.toHaveBeenCalled();
  // The rows aren't measured yet, so the list can't scroll that far.
  end = 1600;
  resize(600);
  scroll(1600);
  end = 3000;
  await vi.waitFor(() => expect(offset).toBe(3000));
  // One frame later, restoring has ended, and scrolling is saved again.
  await new Promise(requestAnimationFrame);
  // The user scrolls to the top, then the page is hidden and shown again.
  scroll(0);
  resize(0);
  resize(600);
  expect(scrollToOffset).toHaveBeenLastCalledWith({ offset: 0, animated: false });
});
