/*
 * Types into `NumberInput` key by key, and checks both the text that stays visible and the one
 * reported to the parent. The two may differ, as a parent can store the number in another form or
 * clear it. `Owner` and `Form` play these two parents: the field must keep its text against the
 * first, and give it up for the second.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { NumberInput } from './NumberInput';

/** Stores a number instead of the text. */
const Owner = () => {
  // Loses what a number can't hold: after "1.0" it hands back "1". If the field took that over,
  // the next 5 would make 15 instead of 1.05. For "0", "0." and "0.0" it hands back an empty text,
  // which must not clear the field either.
  const [storedNumber, setStoredNumber] = useState(0);
  return (
    <NumberInput
      aria-label="Amount"
      value={storedNumber ? String(storedNumber) : ''}
      onTextChanged={(text) => setStoredNumber(Number(text))}
    />
  );
};

test.each(['1.05', '10.0', '1.50', '0.05'])(
  'keeps %s as typed, even if its parent formats the number differently',
  async (keys) => {
    const user = userEvent.setup();
    render(<Owner />);
    const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Amount' });
    await user.type(field, keys);
    expect(field.value).toBe(keys);
  },
);

test('keeps decimals in a field for whole numbers, but marks them as invalid and reports an empty text', async () => {
  const user = userEvent.setup();
  const onTextChanged = vi.fn();
  render(<NumberInput aria-label="Number of parts" precision={0} onTextChanged={onTextChanged} />);
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Number of parts' });
  // A point without decimals is still a whole number, so 1 is reported. The 5 makes it invalid,
  // but the text stays: without its point it would read 15.
  await user.type(field, '1.');
  expect(onTextChanged).toHaveBeenLastCalledWith('1');
  await user.type(field, '5');
  expect(field.value).toBe('1.5');
  expect(field.getAttribute('aria-invalid')).toBe('true');
  expect(onTextChanged).toHaveBeenLastCalledWith('');
  // The two deletions remove the 5 and the point, so the 2 follows the 1.
  await user.type(field, '{Backspace}{Backspace}2');
  expect(field.value).toBe('12');
  expect(onTextChanged).toHaveBeenLastCalledWith('12');
});

/** Stores the text, and clears it after it was sent. */
const Form = () => {
  const [amount, setAmount] = useState('');
  return (
    <>
      <NumberInput aria-label="Amount" value={amount} onTextChanged={setAmount} />
      <button onClick={() => setAmount('')}>Send</button>
    </>
  );
};

// Here the parent's value goes from "0" to empty, while in `Owner` it is empty all along. The
// field has to tell these apart, although both texts stand for 0 as numbers.
test.each(['0', '0.0', '12'])('a typed %s disappears when the form clears it', async (keys) => {
  const user = userEvent.setup();
  render(<Form />);
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Amount' });
  await user.type(field, keys);
  expect(field.value).toBe(keys);
  await user.click(screen.getByRole('button', { name: 'Send' }));
  expect(field.value).toBe('');
});

// Guards against treating 0 like a missing value.
test('shows an initial value of 0', () => {
  render(<NumberInput aria-label="Amount" value="0" />);
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Amount' }).value).toBe('0');
});
