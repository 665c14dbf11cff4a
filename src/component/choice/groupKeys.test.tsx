/*
 * Walks through a page by keyboard alone and checks which element has the focus after each key.
 * The steps form one continuous path, so each expectation depends on where the one before left the
 * focus. The pills and the radio group report to the same mock.
 */
import { render } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { ChoicePills } from '@/component/tabs/ChoicePills';
// Adds the listener for the arrow keys.
import '@/platform/page/pageFocus';
import { RadioGroup } from './RadioGroup';

test('tabs and radio groups have one tab stop, arrow keys move within them, and Enter selects', async () => {
  const user = userEvent.setup();
  const onChoose = vi.fn();
  const choices = ['Day', 'Week', 'Year'].map((key) => ({ key, title: key }));
  render(
    <>
      <ChoicePills choices={choices} chosen="Week" onChoose={onChoose} />
      <RadioGroup
        onChange={onChoose}
        options={['Low', 'Middle', 'High'].map((value) => ({
          value,
          label: value,
          disabled: value === 'Middle',
        }))}
      />
      <input aria-label="Amount" />
    </>,
  );
  const stopAfter = async (keys: string) => {
    await user.keyboard(keys);
    // The input is identified by its `aria-label`. An option without one is identified by its
    // text.
    return document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;
  };
  expect(await stopAfter('{Tab}')).toBe('Week');
  expect(await stopAfter('{ArrowRight}')).toBe('Year');
  // "Year" is the last pill, so the focus wraps round to the first.
  expect(await stopAfter('{ArrowRight}')).toBe('Day');
  expect(onChoose).not.toHaveBeenCalled();
  await user.keyboard('{Enter}');
  expect(onChoose.mock.calls).toEqual([['Day']]);
  expect(await stopAfter('{Tab}')).toBe('Low');
  // Skips disabled options.
  expect(await stopAfter('{ArrowDown}')).toBe('High');
  expect(await stopAfter('{Tab}')).toBe('Amount');
  // The arrow key moved the focus to "High" without moving the tab stop, so going back enters the
  // group at "Low" again. Likewise, the pills are entered at "Week", because the mock never
  // changes `chosen`.
  expect(await stopAfter('{Shift>}{Tab}{/Shift}')).toBe('Low');
  expect(await stopAfter('{Shift>}{Tab}{/Shift}')).toBe('Week');
});
