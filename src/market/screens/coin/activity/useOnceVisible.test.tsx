import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useOnceVisible } from './useOnceVisible';

test('stays hidden after it was closed, while other keys are visible', () => {
  // `true`: visible until the user closes it. Keys end with the id of a promotion. Without a promotion, the key is empty.
  const { result, rerender } = renderHook((key: string) => useOnceVisible(key, true), {
    initialProps: '',
  });
  expect(result.current.visible).toBe(false);
  rerender('top-BTC-USDT-v3-7');
  expect(result.current.visible).toBe(true);
  act(() => result.current.setVisible(false));
  expect(result.current.visible).toBe(false);
  expect(localStorage.getItem('local/top-BTC-USDT-v3-7')).toBe('HIDDEN');
  rerender('top-BTC-USDT-v3-8');
  expect(result.current.visible).toBe(true);
  rerender('top-BTC-USDT-v3-7');
  expect(result.current.visible).toBe(false);
});
