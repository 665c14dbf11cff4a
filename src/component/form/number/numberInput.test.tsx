import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { NumberInput } from './NumberInput';

/** Keeps a number, and no text. */
const Owner = () => {
  const [kept, setKept] = useState(0);
  return (
    <NumberInput
      aria-label="Amount"
      value={kept ? String(kept) : ''}
      onTextChanged={(text) => setKept(Number(text))}
    />
  );
};

test.each(['1.05', '10.0', '1.50', '0.05'])(
  '%s stays as it is typed, also where its owner writes it otherwise',
  async (keys) => {
    const user = userEvent.setup();
    render(<Owner />);
    const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Amount' });
    await user.type(field, keys);
    expect(field.value).toBe(keys);
  },
);

test('what its owner sets stands in an empty field', () => {
  render(<NumberInput aria-label="Amount" value="0" />);
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Amount' }).value).toBe('0');
});
