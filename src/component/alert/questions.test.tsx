/*
 * Drives two questions through a rendered `OverlayHost` and checks what their observables emit.
 * Each test collects the results in one array, answers by label or with Escape, and then compares
 * the whole array, so a surplus emission fails as surely as a wrong one. The steps build on each
 * other: later expectations count on the answers and calls left by earlier ones.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { OverlayHost } from '../overlay/OverlayHost';
import { AlertIfUserNeedSubmitText } from './AlertIfUserNeedSubmitText';
import { useRxCheckableModal } from './useRxCheckableModal';

/** Dialogs fade in, which only a browser does: here they stay unseen. */
const press = (name: string) => userEvent.click(screen.getByLabelText(name));
const isAsking = () => screen.queryByRole('dialog', { hidden: true }) !== null;

test('a question of a page is answered once, or left; only a yes keeps the state of its box', async () => {
  const answers: unknown[] = [];
  const onChecked = vi.fn();
  const Page = () => {
    const { modalView, alertModal } = useRxCheckableModal({ title: 'Sure?', content: 'Really?', onChecked });
    const ask = () =>
      alertModal().subscribe({ next: (isYes) => answers.push(isYes), complete: () => answers.push('end') });
    return (
      <>
        <button type="button" aria-label="Ask" onClick={ask}>
          Ask
        </button>
        {modalView}
        <OverlayHost />
      </>
    );
  };
  const page = render(<Page />);
  await press('Ask');
  await press("Don't show this again");
  await press('Confirm');
  expect(isAsking()).toBe(false);
  await press('Ask');
  await press('Cancel');
  // `splice(0)` also empties the list, so each later expectation sees only what came after this
  // point.
  expect(answers.splice(0)).toEqual([true, 'end', false, 'end']);
  await press('Ask');
  await userEvent.keyboard('{Escape}');
  expect(answers.splice(0)).toEqual(['end']);
  await press('Ask');
  page.unmount();
  // Unmounting the page ends its open question: the observable completes without a value.
  expect(answers).toEqual(['end']);
  // Of four questions only the first was confirmed, so cancelling, Escape and unmounting have
  // added no call.
  expect(onChecked.mock.calls).toEqual([[true]]);
});

test('only experts are asked for a note', async () => {
  render(<OverlayHost />);
  const notes: (string | undefined)[] = [];
  const ask = (isExpert: boolean) =>
    act(() => {
      AlertIfUserNeedSubmitText($st, themeSlice.read(), isExpert, '7', 100, () => 500, true, true, {
        base: 'BTC',
        quote: 'USDT',
      }).subscribe((note) => notes.push(note));
    });
  ask(false);
  expect([isAsking(), notes]).toEqual([false, [undefined]]);
  ask(true);
  await userEvent.type(screen.getByLabelText('Note on BTC/USDT'), ' The dip ');
  await press('Confirm');
  // The typed ' The dip ' arrives without its outer spaces.
  expect([isAsking(), notes]).toEqual([false, [undefined, 'The dip']]);
  ask(true);
  await userEvent.keyboard('{Escape}');
  expect([isAsking(), notes]).toEqual([false, [undefined, 'The dip']]);
});
