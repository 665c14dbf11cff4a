import { expect, test, vi } from 'vitest';
import { PercentAnimHelper } from './PercentAnimHelper';
import * as fade from './startFade';

test('animates only changes of a previous value, and not too often', () => {
  const fades = vi.spyOn(fade, 'startFade');
  const clock = vi.spyOn(Date, 'now').mockReturnValue(100_000);
  const helper = new PercentAnimHelper();
  const isAnimated = (text: string, hasTicker = true) => {
    fades.mockClear();
    helper.onRender(text, hasTicker);
    return fades.mock.calls.length === 1;
  };
  expect(isAnimated('1%')).toBe(false);
  // Without a ticker, the text is a placeholder. The change is only animated once the ticker is back.
  expect(isAnimated('2%', false)).toBe(false);
  expect(isAnimated('2%')).toBe(true);
  // The last animation started a second ago, and the minimum is 1.2 seconds.
  clock.mockReturnValue(101_000);
  expect(isAnimated('3%')).toBe(false);
  clock.mockReturnValue(102_000);
  // Unchanged since the last call.
  expect(isAnimated('3%')).toBe(false);
  expect(isAnimated('4%')).toBe(true);
  // The next value then counts as the first one.
  helper.resetAnimation();
  expect(isAnimated('5%')).toBe(false);
});
