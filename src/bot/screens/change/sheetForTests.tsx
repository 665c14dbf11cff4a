import { render, renderHook, screen, waitFor } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { expect, vi } from 'vitest';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useToasts } from '@/component/toast/toasts';

// For tests of the sheets that change running bots. The test file has to mock `openLazySheet`.

/** Renders the sheet that was opened last. */
export const renderSheet = async (onDone = () => {}) => {
  const [load, props] = vi.mocked(openLazySheet).mock.lastCall ?? [];
  const Form = (await load?.())?.default;
  if (!Form) throw new Error('Nothing has opened');
  render(<Form {...props} onDone={onDone} />);
};
/** Replaces the text of a field. `/./` matches any name, for forms with a single field. */
export const type = async (user: UserEvent, name: RegExp, text: string) => {
  const field = await screen.findByRole('textbox', { name });
  await user.clear(field);
  await user.type(field, text);
};
/** Taps a button as soon as it is enabled. */
export const tap = async (user: UserEvent, name: RegExp) => {
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
};
/**
 * Returns a function that waits for the toast after another device has changed a value: `changedValue` is its name, and can include
 * the new value. Ignores toasts before this call.
 */
export const watchOutdatedToast = () => {
  const { result } = renderHook(useToasts);
  const earlierToasts = result.current;
  return (changedValue: string) =>
    waitFor(() =>
      expect(result.current.filter((toast) => !earlierToasts.includes(toast))).toMatchObject([
        { text: expect.stringContaining(`so nothing new was sent: ${changedValue}`) },
      ]),
    );
};
