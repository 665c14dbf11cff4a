import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { useToasts } from '@/component/toast/toasts';
import { AlertIfUserNeedSubmitText } from './AlertIfUserNeedSubmitText';

/** Dialogs stay hidden for queries, as their opening animation doesn't run in tests. */
const press = (name: string) => userEvent.click(screen.getByLabelText(name));
const isAsking = () => screen.queryByRole('dialog', { hidden: true }) !== null;

// Experts can add a note for their followers before an order is sent.
test('asks only experts for a note, and emits nothing if they close the question', async () => {
  render(<OverlayHost />);
  const notes: (string | undefined)[] = [];
  const ask = (isExpert: boolean) =>
    act(() => {
      AlertIfUserNeedSubmitText(isExpert).subscribe((note) => notes.push(note));
    });
  // Other users continue immediately, without a note.
  ask(false);
  expect([isAsking(), notes]).toEqual([false, [undefined]]);
  ask(true);
  await userEvent.type(await screen.findByLabelText('Note'), ' The dip ');
  await press('Confirm');
  expect([isAsking(), notes]).toEqual([false, [undefined, 'The dip']]);
  ask(true);
  await screen.findByLabelText('Note');
  const toasts = renderHook(useToasts);
  await userEvent.keyboard('{Escape}');
  expect([isAsking(), notes]).toEqual([false, [undefined, 'The dip']]);
  // Experts must know that their confirmed order wasn't sent.
  expect(toasts.result.current).toMatchObject([
    { text: 'You closed the question, so nothing new was sent.' },
  ]);
});
