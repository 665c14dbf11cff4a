/*
 * Tests how the choice components behave in a rendered page: which option is selected, what
 * callbacks receive, and how disabled elements react. The callbacks are mocks that update no
 * props, so a controlled component keeps showing the state it was first given.
 */
import { render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { SelectText } from '@/component/spare/SelectText';
import { CheckBoxItem } from './CheckBoxItem';
import { PressableOpacity } from './PressableOpacity';
import { RadioButton, RadioGroup } from './RadioGroup';

/**
 * Returns the labels of the checked radio buttons as a list, so a test also notices when none or
 * several are checked.
 */
const selectedOptions = () =>
  screen.queryAllByRole('radio', { checked: true }).map((radio) => radio.textContent);

test('a radio group distinguishes text and number values, and ignores disabled options', async () => {
  const onChange = vi.fn();
  const options = [
    { value: '1', label: 'Text' },
    { value: 1, label: 'Number' },
    { value: 2, label: 'Neither', disabled: true },
  ];
  render(<RadioGroup options={options} selected={1} onChange={onChange} />);
  // Only the number matches. A loose comparison would also select the option with the text '1'.
  expect(selectedOptions()).toEqual(['Number']);
  // `pointerEventsCheck: 0` allows clicks on disabled elements.
  await userEvent.click(screen.getByRole('radio', { name: 'Neither' }), { pointerEventsCheck: 0 });
  await userEvent.click(screen.getByRole('radio', { name: 'Text' }));
  // The disabled option was clicked first, so a report from it would appear here as [2]. The value
  // arrives as text, not converted to a number.
  expect(onChange.mock.calls).toEqual([['1']]);
});

test('radio buttons among other children belong to the group', async () => {
  const onChange = vi.fn();
  // The buttons get neither selected nor onSelected here, so both can only come from the group.
  // The bare word between the tags must pass through as it is.
  render(
    <RadioGroup selected="a" onChange={onChange}>
      <RadioButton value="a" label="A" />
      <RadioButton value="b" label="B" />
      or
    </RadioGroup>,
  );
  expect(selectedOptions()).toEqual(['A']);
  await userEvent.click(screen.getByRole('radio', { name: 'B' }));
  expect(onChange.mock.calls).toEqual([['b']]);
});

test('a checkbox reports its new state by touch and keyboard, and waits for its parent to update', async () => {
  const onCheck = vi.fn();
  render(<CheckBoxItem title="I agree" checkState onCheck={onCheck} />);
  await userEvent.click(screen.getByRole('checkbox', { name: 'I agree' }));
  await userEvent.keyboard(' ');
  await userEvent.keyboard('{Enter}');
  // The parent never changes checkState from true, so each of the three actions reports false
  // instead of alternating.
  expect(onCheck.mock.calls).toEqual([[false], [false], [false]]);
  expect(screen.getByRole('checkbox', { checked: true })).toBeTruthy();
});

test('a disabled chip keeps its style but still reports presses', async () => {
  const onSelected = vi.fn();
  render(<SelectText text="Daily" selected={false} onSelected={onSelected} disabled />);
  const chip = screen.getByRole('button', { name: 'Daily' });
  // Taken before the click, to compare with the style after it.
  const look = chip.getAttribute('style');
  await userEvent.click(chip);
  expect(onSelected.mock.calls).toEqual([['Daily']]);
  expect(chip.getAttribute('style')).toBe(look);
});

test('a pressable fades while pressed, unless it is disabled', async () => {
  // The first view is disabled and the second is not. Both share one document, so each button is
  // looked up within its own container.
  const views = [true, false].map((disabled) => {
    const { container } = render(
      <PressableOpacity role="button" disabled={disabled} style={{ opacity: 0.8 }} />,
    );
    return within(container).getByRole('button');
  });
  const opacities = () => views.map(({ style }) => style.opacity);
  expect(opacities()).toEqual(['0.8', '0.8']);
  // ">" keeps the mouse button pressed.
  for (const target of views)
    await userEvent.setup({ pointerEventsCheck: 0 }).pointer({ keys: '[MouseLeft>]', target });
  // The enabled view drops to 0.5, the default activeOpacity, while the disabled one keeps the 0.8
  // of its style.
  await waitFor(() => expect(opacities()).toEqual(['0.8', '0.5']));
});
