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

/** A form that keeps what its field reports. */
const Margin = (props: Partial<ComponentProps<typeof LabelInput>>) => {
  const [value, setValue] = useState('');
  return <LabelInput label="Margin" theme={useTheme()} {...props} value={value} onTextChanged={setValue} />;
};

const field = () => screen.getByRole<HTMLInputElement>('textbox');

test('only a number gets into a number field', async () => {
  render(<Margin precision={2} />);
  await userEvent.type(field(), '1.2x34');
  expect(field().value).toBe('1.23');
});

test('the cursor stays where somebody types into the middle of a number', async () => {
  render(<Margin precision={2} />);
  await userEvent.type(field(), '1234');
  await userEvent.type(field(), '9x8', { initialSelectionStart: 1, initialSelectionEnd: 1 });
  expect(field().value).toBe('198234');
  await userEvent.clear(field());
  await userEvent.type(field(), '1234');
  await userEvent.type(field(), '.5', { initialSelectionStart: 1, initialSelectionEnd: 1 });
  expect(field().value).toBe('1.52');
});

test('a number is taken as its user writes it, or refused in words', async () => {
  const onTextChanged = vi.fn();
  const Price = () => {
    const [value, setValue] = useState('');
    const keep = (text: string) => {
      setValue(text);
      onTextChanged(text);
    };
    return <LabelInput label="Price" theme={useTheme()} precision={2} value={value} onTextChanged={keep} />;
  };
  render(<Price />);
  await userEvent.click(field());
  await userEvent.paste('60,000.00');
  expect(onTextChanged).toHaveBeenLastCalledWith('60000.00');
  await userEvent.tab();
  expect(field().value).toBe('60000.00');

  await userEvent.clear(field());
  await userEvent.type(field(), '60,00');
  expect(onTextChanged).toHaveBeenLastCalledWith('');
  expect(screen.queryByRole('alert')).toBeNull();
  await userEvent.tab();
  expect(screen.getByRole('alert').textContent).toBe('Write it like 1234.5');
  await userEvent.type(field(), '0');
  expect(onTextChanged).toHaveBeenLastCalledWith('60000');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('the buttons beside a number change its last decimal, down to 0', async () => {
  render(<Margin precision={1} hideFixBar={false} />);
  await userEvent.type(field(), '0.1');
  await userEvent.click(screen.getByRole('button', { name: 'More' }));
  expect(field().value).toBe('0.2');
  for (let i = 0; i < 3; i += 1) await userEvent.click(screen.getByRole('button', { name: 'Less' }));
  expect(field().value).toBe('0');
});

test('a tag tells its place, unless tags are disabled', async () => {
  const onSelectTagIndex = vi.fn();
  const { rerender } = render(<Margin tag={['Half', 'All']} onSelectTagIndex={onSelectTagIndex} />);
  await userEvent.click(screen.getByRole('button', { name: 'All' }));
  rerender(<Margin tag={['Half', 'All']} onSelectTagIndex={onSelectTagIndex} tagDisabled />);
  await userEvent.click(screen.getByRole('button', { name: 'Half' }), { pointerEventsCheck: 0 });
  expect(onSelectTagIndex.mock.calls).toEqual([[1]]);
});

test('a field is emptied at one tap', async () => {
  const onTextChanged = vi.fn();
  render(<ClearInput label="Price" value="12" onTextChanged={onTextChanged} />);
  await userEvent.click(screen.getByRole('button', { name: 'Clear' }));
  expect(onTextChanged).toHaveBeenCalledWith('');
});

test('a name is checked as it is typed, first for its characters', async () => {
  const onChange = vi.fn();
  const validator = (text: string) =>
    text.length > 2 ? { isError: true, errMsg: 'Too long' } : { isError: false };
  const Name = () => {
    const [name, setName] = useState('');
    const keep: typeof onChange = vi.fn((text, result) => {
      setName(text);
      onChange(text, result);
    });
    return <ValidateInput value={name} onChange={keep} invalidChars={['x', 'y']} validator={validator} />;
  };
  render(<Name />);
  expect(field().getAttribute('aria-label')).toBe('Bot name');
  await userEvent.type(field(), 'yx');
  expect(screen.getByText("These characters can't be used: x,y")).toBeTruthy();
  await userEvent.clear(field());
  await userEvent.type(field(), 'abc');
  expect(screen.getByText('Too long')).toBeTruthy();
  expect(onChange).toHaveBeenLastCalledWith('abc', { isError: true, errMsg: 'Too long' });
});

test('a field turns red by itself while its text is of no use', () => {
  const colour = () => screen.getByText('Address').style.color;
  const { rerender } = render(<CustomInput label="Address" />);
  const quiet = colour();
  rerender(<CustomInput label="Address" aria-invalid />);
  expect(colour()).not.toBe(quiet);
  expect(field().getAttribute('aria-invalid')).toBe('true');
});

test('whoever confirms a text that is no good yet is told why', async () => {
  const Word = () => {
    const [value, setValue] = useState('');
    return <FormField label="Word" value={value} onChange={setValue} problem="Without spaces" />;
  };
  render(<Word />);
  await userEvent.type(field(), 'blue horse');
  expect(screen.queryByRole('alert')).toBeNull();
  await userEvent.keyboard('{Enter}');
  const first = screen.getByRole('alert');
  expect(first.textContent).toBe('Without spaces');
  // Only what appears is read aloud: the same answer appears again.
  await userEvent.keyboard('{Enter}');
  expect(first.isConnected).toBe(false);
  expect(screen.getByRole('alert').textContent).toBe('Without spaces');
});

test('Enter leaves the keyboard in the field', async () => {
  render(<CustomInput label="Name" />);
  await userEvent.type(field(), 'Ann{Enter}');
  await new Promise((resolve) => setTimeout(resolve));
  expect(document.activeElement).toBe(field());
});
