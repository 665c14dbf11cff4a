/*
 * Types custom slippages into the choice under a stateful parent, then selects a preset, and
 * checks the field's text and the value that was reported last.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { SlippageChoice } from './SlippageChoice';

const onChange = vi.fn<(slippage?: string) => void>();
const Settings = () => {
  const [slippage, setSlippage] = useState<string>();
  // Storing the value matters as much as recording it: `SlippageChoice` gets its value back as a
  // prop, which would stay undefined with the mock alone.
  const change = (next?: string) => {
    setSlippage(next);
    onChange(next);
  };
  return <SlippageChoice slippage={slippage} onChange={change} />;
};

test('keeps typed values that start like a preset, until a preset is selected', async () => {
  const user = userEvent.setup();
  render(<Settings />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  // The presets are 1% and 3%.
  for (const typed of ['1.5', '12', '3', '0.3']) {
    await user.clear(field);
    await user.type(field, typed);
    expect(field.value).toBe(typed);
    expect(onChange).toHaveBeenLastCalledWith(typed);
  }
  await user.click(screen.getByRole('radio', { name: '1%' }));
  expect(field.value).toBe('');
  expect(onChange).toHaveBeenLastCalledWith('1');
});
