import { expect, test, vi } from 'vitest';
import { PercentAnimHelper } from './PercentAnimHelper';
import * as fade from './startFade';

test('only a change that takes the place of another one fades, and not too often', () => {
  const fades = vi.spyOn(fade, 'startFade');
  const clock = vi.spyOn(Date, 'now').mockReturnValue(100_000);
  const helper = new PercentAnimHelper();
  const fadesFor = (text: string, hasTicker = true) => {
    fades.mockClear();
    helper.onRender(text, hasTicker);
    return fades.mock.calls.length === 1;
  };
  expect(fadesFor('1%')).toBe(false);
  expect(fadesFor('2%', false)).toBe(false);
  expect(fadesFor('2%')).toBe(true);
  clock.mockReturnValue(101_000);
  expect(fadesFor('3%')).toBe(false);
  clock.mockReturnValue(102_000);
  expect(fadesFor('3%')).toBe(false);
  expect(fadesFor('4%')).toBe(true);
  helper.resetAnimation();
  expect(fadesFor('5%')).toBe(false);
});
