/*
 * Checks, with real key presses and DOM focus, that fields inside a `FormScroll` pass the focus on
 * with Enter and keep it during scrolling.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { FormField } from '@/component/form/FormField';
import { FormScroll } from './FormScroll';

test('Enter focuses the next field, and submits the form in the last one', async () => {
  const send = vi.fn();
  render(
    <FormScroll>
      <FormField label="Name" value="" onChange={vi.fn()} />
      <FormField label="Street" value="" onChange={vi.fn()} />
      <FormField label="City" value="" onChange={vi.fn()} onSubmitEditing={send} />
    </FormScroll>,
  );
  const field = (name: string) => screen.getByRole('textbox', { name });
  await userEvent.click(field('Name'));
  await userEvent.keyboard('{Enter}');
  // `waitFor` repeats the check, so the focus may also move shortly after the key press. The next
  // Enter goes to whichever field has the focus by then.
  await vi.waitFor(() => expect(document.activeElement).toBe(field('Street')));
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(document.activeElement).toBe(field('City')));
  // Checked before the last Enter, so that a submission from "Name" or "Street" can't pass as the
  // one from "City".
  expect(send).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  expect(send).toHaveBeenCalledOnce();
});

test('a field keeps the focus while the form scrolls it into view', () => {
  const { container } = render(
    <FormScroll keyboardDismissMode="on-drag">
      <FormField label="City" value="" onChange={vi.fn()} />
    </FormScroll>,
  );
  const field = screen.getByRole('textbox');
  act(() => field.focus());
  // Only dispatches the event; nothing really moves.
  fireEvent.scroll(container.firstElementChild ?? container);
  expect(document.activeElement).toBe(field);
});
