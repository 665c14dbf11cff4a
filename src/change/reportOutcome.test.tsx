import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { reportOutcome } from './reportOutcome';

test('several unknown outcomes share one notice until the user has read it', async () => {
  render(<OverlayHost />);
  const lose = () => act(() => reportOutcome()({ status: 'unknown', done: 0 }));
  const read = async () => {
    const dialog = await screen.findByRole('dialog');
    const { textContent } = dialog;
    await userEvent.click(screen.getByRole('button'));
    return textContent;
  };
  lose();
  lose();
  expect(await read()).toContain('Several requests got no answer.');
  lose();
  expect(await read()).toContain('No answer arrived.');
});
