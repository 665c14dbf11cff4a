import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { LeverageSlider, SliderV2 } from './sliders';

// A browser reports widths as soon as they are known. The test environment has no layout.
class FakeResizeObserver {
  constructor(private notify: (changes: { target: Element }[]) => void) {}
  observe = (target: Element) => this.notify([{ target }]);
  unobserve = () => {};
}
// Stubbed before the first render, as all views share one observer.
vi.stubGlobal('ResizeObserver', FakeResizeObserver);

const valueText = () => screen.getByRole('slider').getAttribute('aria-valuetext');

// The range is from 0 to 1. Of several values, the first is shown.
test.each([
  [0.3, '0.3'],
  [[0.4, 0.9], '0.4'],
  [[], '0'],
  [1.3, '1'],
])('shows the value %j as %s', (value, text) => {
  render(<SliderV2 value={value} />);
  expect(valueText()).toBe(text);
});

test('can be moved by keyboard within its range', async () => {
  const onSlidingComplete = vi.fn();
  const Share = () => {
    const [share, setShare] = useState(0.95);
    return <SliderV2 value={share} onValueChange={setShare} onSlidingComplete={onSlidingComplete} />;
  };
  render(<Share />);
  await userEvent.tab();
  await userEvent.keyboard('{ArrowLeft}');
  expect(valueText()).toBe('0.94');
  await userEvent.keyboard('{PageUp}');
  expect(valueText()).toBe('1');
  expect(onSlidingComplete.mock.calls).toEqual([[0.94], [1]]);
});

test("a disabled slider doesn't move", async () => {
  const onValueChange = vi.fn();
  render(<SliderV2 value={0.5} onValueChange={onValueChange} disabled />);
  screen.getByRole('slider').focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(onValueChange).not.toHaveBeenCalled();
});

test('a hidden leverage slider shows no marks', () => {
  // Without `maxValue`, the maximum is 100.
  const { rerender } = render(<LeverageSlider value={20} markSuffix="x" />);
  expect(screen.getByText('100x')).toBeTruthy();
  rerender(<LeverageSlider value={20} markSuffix="x" hidden />);
  expect(screen.queryByText('100x')).toBeNull();
});

test('places the label of 2x below its mark, not at a fifth of the track', () => {
  render(<LeverageSlider value={2} maxValue={10} markSuffix="x" />);
  const label = (text: string) => screen.getByText(text).parentElement!;
  const gapAfter = (text: string) => Number(getComputedStyle(label(text).nextElementSibling!).flexGrow);
  // The marks are 1x, 2x, 4x, 6x, 8x and 10x, so the first gap covers half as many values as the others.
  expect(gapAfter('1x') * 2).toBe(gapAfter('2x'));
});

test('moves the thumb when only the maximum changes', async () => {
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(100);
  const { rerender } = render(<SliderV2 value={10} maxValue={10} />);
  const thumb = screen.getByRole('slider').querySelector<HTMLElement>('[style*="translateX"]')!;
  await waitFor(() => expect(thumb.style.transform).toContain('translateX(100px)'));
  // Until the first animations have ended, any change moves the thumb.
  await new Promise((resolve) => setTimeout(resolve, 300));
  rerender(<SliderV2 value={10} maxValue={20} />);
  await waitFor(() => expect(thumb.style.transform).toContain('translateX(50px)'), { timeout: 2000 });
});
