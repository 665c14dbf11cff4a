/*
 * Drives the form inputs as a user would, by typing, pasting, clicking and leaving fields, then
 * checks the displayed text, the reported values and the errors. Small wrappers hold the state
 * where a test needs the reported value to return to the field. The other tests pass fixed props
 * and check only callbacks, colours or focus.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ComponentProps, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { useTheme } from '@/base/theme/styles';
import { ClearInput } from '@/component/spare/ClearInput';
import { LabelInput } from '@/component/spare/LabelInput';
import { ValidateInput } from '@/component/spare/ValidateInput';
import { CustomInput } from './CustomInput';
import { FormField } from './FormField';

/** A `LabelInput` that displays the value it has reported, as in a form. */
const Margin = (props: Partial<ComponentProps<typeof LabelInput>>) => {
  const [value, setValue] = useState('');
  // `value` and `onTextChanged` come after the props, so a test can't disconnect the field from
  // its state.
  return <LabelInput label="Margin" theme={useTheme()} {...props} value={value} onTextChanged={setValue} />;
};

/**
 * Searches anew at each call, and throws unless exactly one text field is rendered.
 */
const field = () => screen.getByRole<HTMLInputElement>('textbox');

test('a number field accepts only numbers', async () => {
  render(<Margin precision={2} />);
  // The x is dropped, 3 fills the second decimal, and 4 exceeds the precision.
  await userEvent.type(field(), '1.2x34');
  expect(field().value).toBe('1.23');
});

test('the cursor keeps its position while typing in the middle of a number', async () => {
  render(<Margin precision={2} />);
  await userEvent.type(field(), '1234');
  // Typing starts after the 1. The rejected x must leave the cursor behind the 9; if it jumped to
  // the end, the 8 would give 192348.
  await userEvent.type(field(), '9x8', { initialSelectionStart: 1, initialSelectionEnd: 1 });
  expect(field().value).toBe('198234');
  await userEvent.clear(field());
  await userEvent.type(field(), '1234');
  // The point turns 1234 into 1.23 with the cursor behind the point. The 5 then makes 1.523, which
  // is cut to 1.52. At the end of the text, the 5 would have been dropped instead.
  await userEvent.type(field(), '.5', { initialSelectionStart: 1, initialSelectionEnd: 1 });
  // The field drops decimals beyond its precision.
  expect(field().value).toBe('1.52');
});

test("accepts numbers in the user's format, and shows an error for ambiguous ones", async () => {
  const onTextChanged = vi.fn();
  const Price = () => {
    const [value, setValue] = useState('');
    // Also passes the value to a mock, since the reported value and the displayed text can differ
    // here.
    const saveValue = (text: string) => {
      setValue(text);
      onTextChanged(text);
    };
    return (
      <LabelInput label="Price" theme={useTheme()} precision={2} value={value} onTextChanged={saveValue} />
    );
  };
  render(<Price />);
  await userEvent.click(field());
  await userEvent.paste('60,000.00');
  expect(onTextChanged).toHaveBeenLastCalledWith('60000.00');
  await userEvent.tab();
  expect(field().value).toBe('60000.00');

  await userEvent.clear(field());
  // Could be an unfinished 60,000 or a decimal comma, so an empty value is reported. The error
  // waits until the field is left.
  await userEvent.type(field(), '60,00');
  expect(onTextChanged).toHaveBeenLastCalledWith('');
  expect(screen.queryByRole('alert')).toBeNull();
  await userEvent.tab();
  expect(screen.getByRole('alert').textContent).toBe('Write it like 1234.5');
  // The field must still hold the typed 60,00 although its value is empty: only then does one more
  // 0 complete 60,000 and remove the error.
  await userEvent.type(field(), '0');
  expect(onTextChanged).toHaveBeenLastCalledWith('60000');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('the buttons change the last decimal, down to 0', async () => {
  // Shows the buttons.
  render(<Margin precision={1} hideFixBar={false} />);
  await userEvent.type(field(), '0.1');
  await userEvent.click(screen.getByRole('button', { name: 'More' }));
  expect(field().value).toBe('0.2');
  // Goes from 0.2 to 0.1 to 0. The third press must change nothing, neither to a negative number
  // nor to another spelling of 0.
  for (let i = 0; i < 3; i += 1) await userEvent.click(screen.getByRole('button', { name: 'Less' }));
  expect(field().value).toBe('0');
});

test('reports the index of a pressed tag, unless tags are disabled', async () => {
  const onSelectTagIndex = vi.fn();
  const { rerender } = render(<Margin tag={['Half', 'All']} onSelectTagIndex={onSelectTagIndex} />);
  await userEvent.click(screen.getByRole('button', { name: 'All' }));
  rerender(<Margin tag={['Half', 'All']} onSelectTagIndex={onSelectTagIndex} tagDisabled />);
  // Without `pointerEventsCheck: 0`, user-event would throw on an element that takes no pointer
  // events, before the test could show that nothing is reported.
  await userEvent.click(screen.getByRole('button', { name: 'Half' }), { pointerEventsCheck: 0 });
  expect(onSelectTagIndex.mock.calls).toEqual([[1]]);
});

test('clears a field with one tap', async () => {
  const onTextChanged = vi.fn();
  // The value stays at 12 because the mock doesn't store anything, so only the report is checked.
  render(<ClearInput label="Price" value="12" onTextChanged={onTextChanged} />);
  await userEvent.click(screen.getByRole('button', { name: 'Clear' }));
  expect(onTextChanged).toHaveBeenCalledWith('');
});

test('rejects invalid characters in a name first, then names that the validator rejects', async () => {
  const onChange = vi.fn();
  const validator = (text: string) =>
    text.length > 2 ? { isError: true, errMsg: 'Too long' } : { isError: false };
  const Name = () => {
    const [name, setName] = useState('');
    const saveValue: typeof onChange = vi.fn((text, result) => {
      setName(text);
      onChange(text, result);
    });
    return (
      <ValidateInput value={name} onChange={saveValue} invalidChars={['x', 'y']} validator={validator} />
    );
  };
  render(<Name />);
  // The default label.
  expect(field().getAttribute('aria-label')).toBe('Bot name');
  // Two characters pass the validator, so the message can only come from `invalidChars`. It lists
  // them in the order of the prop, not as typed.
  await userEvent.type(field(), 'yx');
  expect(screen.getByText("These characters can't be used: x,y")).toBeTruthy();
  await userEvent.clear(field());
  // Three characters exceed the validator's limit of 2, and its result is handed to `onChange`
  // unchanged.
  await userEvent.type(field(), 'abc');
  expect(screen.getByText('Too long')).toBeTruthy();
  expect(onChange).toHaveBeenLastCalledWith('abc', { isError: true, errMsg: 'Too long' });
});

test('an invalid field turns red', () => {
  // Compared with the normal colour instead of a fixed one, so the test doesn't depend on the
  // theme's exact shade.
  const colour = () => screen.getByText('Address').style.color;
  const { rerender } = render(<CustomInput label="Address" />);
  const normalColour = colour();
  rerender(<CustomInput label="Address" aria-invalid />);
  expect(colour()).not.toBe(normalColour);
  expect(field().getAttribute('aria-invalid')).toBe('true');
});

test('pressing Enter shows why a text is invalid', async () => {
  const Word = () => {
    const [value, setValue] = useState('');
    // `problem` is set from the start, so what the test observes is when the field shows it, not
    // whether the text is wrong.
    return <FormField label="Word" value={value} onChange={setValue} problem="Without spaces" />;
  };
  render(<Word />);
  await userEvent.type(field(), 'blue horse');
  expect(screen.queryByRole('alert')).toBeNull();
  await userEvent.keyboard('{Enter}');
  // Kept so that the second Enter can be shown to remove this very element, not just to leave an
  // equal text.
  const first = screen.getByRole('alert');
  expect(first.textContent).toBe('Without spaces');
  // Screen readers only announce new elements, so the error must be replaced.
  await userEvent.keyboard('{Enter}');
  expect(first.isConnected).toBe(false);
  expect(screen.getByRole('alert').textContent).toBe('Without spaces');
});

test('Enter keeps the focus in the field', async () => {
  render(<CustomInput label="Name" />);
  await userEvent.type(field(), 'Ann{Enter}');
  // By default, react-native-web removes the focus in a timeout after Enter.
  await new Promise((resolve) => setTimeout(resolve));
  expect(document.activeElement).toBe(field());
});
