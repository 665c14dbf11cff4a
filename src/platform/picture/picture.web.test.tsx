import { act, fireEvent, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { Picture } from './picture.web';

test('a reused row never shows the previous picture, and loads its own once the list is still', () => {
  vi.useFakeTimers();
  const picture = (uri: string) => <Picture uri={uri} side={28} color="#000" onError={() => {}} />;
  const { container, rerender } = render(picture('btc.png'));
  const image = () => container.querySelector('img');
  const first = image();
  if (first) fireEvent.load(first);
  rerender(picture('eth.png'));
  expect(image()?.getAttribute('src')).toBeNull();
  // A new element, as browsers show the previous picture of an element until the next one is loaded.
  expect(image()).not.toBe(first);
  act(() => void vi.advanceTimersByTime(200));
  expect(image()?.getAttribute('src')).toBe('eth.png');
  // Pictures that were loaded before are shown immediately.
  rerender(picture('btc.png'));
  expect(image()?.getAttribute('src')).toBe('btc.png');
  vi.useRealTimers();
});
