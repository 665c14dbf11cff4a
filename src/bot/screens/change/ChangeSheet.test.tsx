import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ChangeSheet } from './ChangeSheet';

// An open sheet compares the bot with the record that it opened with, so after a lost response, it would reject the next change.
test.each<[outcome: ChangeOutcome, closes: boolean]>([
  [{ status: 'unknown', done: 0 }, true],
  [{ status: 'rejected', error: new AlreadyDoneError(), done: 0 }, true],
  [{ status: 'rejected', error: undefined, done: 0 }, false],
  [{ status: 'stopped', done: 0 }, false],
])('after the outcome %j, the sheet closes: %s', async (outcome, closes) => {
  const order = botOf({ status: 'running' });
  const onSend = vi.fn(() => Promise.resolve(outcome));
  const onDone = vi.fn();
  render(
    <ChangeSheet title="Range" action="Save" {...{ order, onSend, onDone }}>
      {null}
    </ChangeSheet>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(onSend).toHaveBeenCalledOnce());
  expect(onDone).toHaveBeenCalledTimes(closes ? 1 : 0);
});
