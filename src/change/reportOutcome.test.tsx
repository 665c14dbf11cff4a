/*
 * Checks that unknown outcomes reported while a notice is open are merged into it, and that
 * closing it starts afresh.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { reportOutcome } from './reportOutcome';

test('several unknown outcomes share one notice until the user has read it', async () => {
  render(<OverlayHost />);
  // `done: 0`: no request was accepted before the response was lost.
  const reportUnknown = () => act(() => reportOutcome()({ status: 'unknown', done: 0 }));
  const readAndClose = async () => {
    const dialog = await screen.findByRole('dialog');
    // Read before the click, which closes the dialog.
    const { textContent } = dialog;
    await userEvent.click(screen.getByRole('button'));
    return textContent;
  };
  reportUnknown();
  reportUnknown();
  expect(await readAndClose()).toContain('One or more requests got no answer.');
  // The earlier two no longer count after closing, so the text is about a single request again.
  reportUnknown();
  expect(await readAndClose()).toContain('No answer arrived.');
});
