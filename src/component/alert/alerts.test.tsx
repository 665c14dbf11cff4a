/*
 * Tests the alerts as a user meets them: it opens them through their streams, presses buttons or
 * Escape, and checks both what was emitted and which dialogs are still open. `subscribe` records
 * the answers and the end of a stream, and `openTitles` reads the dialogs on the screen. Together
 * they tell an alert that was answered from one that was replaced, closed or is still waiting.
 */
import { act, createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type Observable, Subscription } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { themeSlice } from '@/base/theme/themeSlice';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { type Overlay, showOverlay } from '@/component/overlay/overlays';
import { notifyUserChange } from '@/network/user/userChange';
import { AlertOb } from './AlertOb';
import { presentInDialog } from './presenters';
import { showExplanation } from './showExplanation';
import { alertWithChoices, showQuestion, showQuestionsInOrder } from './showQuestion';

const theme = themeSlice.read();
/**
 * Throws unless exactly one button has this name, so alerts that are open together need different
 * names for the buttons a test presses.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
/**
 * Lists the titles in the order of the document, so a test can check which dialogs are open and
 * how they are stacked.
 */
const openTitles = () =>
  screen.queryAllByRole('dialog').map((dialog) => dialog.querySelector('h2')?.textContent);

/**
 * Collects what a stream emits, with 'end' added on completion. `[true, 'end']` is an answered
 * question, `['end']` one that ended without an answer, and `[]` one that is still open. `act`
 * makes React render the alert before the next line looks for it.
 */
const subscribe = (stream: Observable<unknown>) => {
  const answers: unknown[] = [];
  const next = (answer: unknown) => answers.push(answer);
  const subscription = new Subscription();
  act(() => subscription.add(stream.subscribe({ next, complete: () => answers.push('end') })));
  return { answers, subscription };
};

const question = (title: string) => AlertOb({ title, content: 'Now', okText: 'Yes', cancelText: 'No' });
/**
 * Has a kind of its own, so it can be open beside a `question`, but two of these replace each
 * other. Closing it answers 'left', just as its left button does.
 */
const askForSide = (title: string) =>
  showQuestion(
    presentInDialog,
    alertWithChoices({ title }, [
      { name: 'Left', answer: 'left' },
      { name: 'Right', answer: 'right' },
    ]),
    { kind: 'sides', answerIfClosed: 'left' },
  );

beforeEach(() => void render(<OverlayHost />));

// An empty button name stands for the back button.
test.each<[string, () => Observable<unknown>, string, unknown]>([
  ['confirming a question', () => question('Stop?'), 'Yes', true],
  ['cancelling a question', () => question('Stop?'), 'No', false],
  ['closing a question', () => question('Stop?'), '', false],
  ['selecting one of two options', () => askForSide('Where?'), 'Right', 'right'],
  ['closing two options', () => askForSide('Where?'), '', 'left'],
])('%s emits one answer and closes the alert', async (_, create, button, expected) => {
  // The table holds functions, so each alert is created inside its test, after `beforeEach` has
  // rendered the host.
  const { answers } = subscribe(create());
  await (button ? press(button) : userEvent.keyboard('{Escape}'));
  expect(answers).toEqual([expected, 'end']);
  expect(openTitles()).toEqual([]);
});

test('a newer alert replaces one of the same kind, which completes without an answer', async () => {
  const first = subscribe(askForSide('First'));
  const other = subscribe(question('Other'));
  const second = subscribe(askForSide('Second'));
  // 'First' went when 'Second' came, while 'Other' stayed because it is of another kind.
  expect(openTitles()).toEqual(['Other', 'Second']);
  await press('Right');
  await press('Yes');
  // The first stream has no 'left' although closing would give one: being replaced is not the same
  // as being closed by the user.
  expect([first, other, second].map(({ answers }) => answers)).toEqual([
    ['end'],
    [true, 'end'],
    ['right', 'end'],
  ]);
});

test('`showQuestionsInOrder` emits true only if all questions are confirmed, not if one is replaced', async () => {
  const { answers } = subscribe(showQuestionsInOrder([question('Risk?')]));
  // Replaces the first question, as both are of the same kind.
  const other = subscribe(question('Other'));
  await press('Yes');
  // The press of 'Yes' answers only the newer question. The replaced one ended without an answer,
  // which the sequence must count as a refusal: otherwise a step could go ahead that nobody
  // confirmed.
  expect([answers, other.answers]).toEqual([
    [false, 'end'],
    [true, 'end'],
  ]);
});

// An explanation has one way on, so its button and Escape must both lead there, and neither may
// run the callback twice.
test.each(['Got it', ''])('an explanation closed by "%s" continues once', async (button) => {
  const onContinue = vi.fn();
  act(() => showExplanation({ title: 'The session is over', content: 'Sign in again' }, onContinue));
  await (button ? press(button) : userEvent.keyboard('{Escape}'));
  expect(onContinue).toHaveBeenCalledTimes(1);
  expect(openTitles()).toEqual([]);
});

test('the back button closes the front dialog, even after another one was rendered again', async () => {
  const closed: string[] = [];
  const dialog = (name: string) => (
    <CenterDialog theme={theme} onCancel={() => closed.push(name)}>
      {name}
    </CenterDialog>
  );
  const overlays: Overlay[] = [];
  act(() => void overlays.push(...['behind', 'front'].map((name) => showOverlay(() => dialog(name)))));
  // Renders the rear dialog again, which must not make it the one that receives Escape.
  act(() => overlays[0]?.update(dialog('behind')));
  await userEvent.keyboard('{Escape}');
  expect(closed).toEqual(['front']);
  // `onCancel` only notes the name here, so both dialogs are still open and have to be removed by
  // hand.
  act(() => overlays.forEach((overlay) => overlay.destroy()));
});

test('closes a question when its subscriber unsubscribes', () => {
  const { subscription } = subscribe(question('Stop?'));
  expect(openTitles()).toEqual(['Stop?']);
  act(() => subscription.unsubscribe());
  expect(openTitles()).toEqual([]);
});

test('closes all questions when the user changes', async () => {
  const { answers } = subscribe(question('Sell 5 BTC?'));
  act(() => showExplanation({ title: 'You have 5 BTC', content: 'Now' }));
  act(notifyUserChange);
  expect(openTitles()).toEqual([]);
  // Ends without `false`, so no answer reaches the subscriber on behalf of a user who has gone.
  expect(answers).toEqual(['end']);
});

test("an alert that fails to render doesn't close others", async () => {
  const Broken = () => {
    throw new Error('Broken');
  };
  const other = subscribe(askForSide('Where?'));
  // The error stays within its own alert: this stream completes without an answer, and the
  // question opened before it can still be answered.
  const { answers } = subscribe(showQuestion(presentInDialog, () => <Broken />));
  expect(answers).toEqual(['end']);
  expect(openTitles()).toEqual(['Where?']);
  await press('Right');
  expect(other.answers).toEqual(['right', 'end']);
});

test('calls `onDontShowAgain` only if the user ticks the checkbox and confirms, and resets the checkbox each time', async () => {
  const onDontShowAgain = vi.fn();
  // Built once and subscribed to three times. A tick kept from the first round, which ends with
  // 'No', would make the second round call `onDontShowAgain` although nothing was ticked there.
  const confirmation = AlertOb({ title: 'Sure?', okText: 'Yes', cancelText: 'No', onDontShowAgain });
  for (const [isTicked, button] of [
    [true, 'No'],
    [false, 'Yes'],
  ] as const) {
    const { answers } = subscribe(confirmation);
    if (isTicked) await userEvent.click(screen.getByRole('checkbox', { name: "Don't show this again" }));
    await press(button);
    expect(answers).toEqual([button === 'Yes', 'end']);
  }
  expect(onDontShowAgain).not.toHaveBeenCalled();
  subscribe(confirmation);
  await userEvent.click(screen.getByRole('checkbox'));
  await press('Yes');
  expect(onDontShowAgain).toHaveBeenCalledTimes(1);
});

test("a double tap doesn't press a button of the dialog that it has opened", () => {
  /** All taps hit the same position, as those of a double tap do. */
  const tap = (name: string) => {
    const button = screen.getByRole('button', { name });
    // `pageX` and `pageY` can't be set through the options of a mouse event, so they are assigned
    // to the finished event.
    fireEvent(button, Object.assign(createEvent.click(button), { pageX: 9, pageY: 9 }));
  };
  render(<TouchableOpacity aria-label="Stop" onPress={() => {}} />);
  tap('Stop');
  const { answers } = subscribe(question('Stop?'));
  tap('Yes');
  // Not even 'end' has arrived: the second tap at the same spot was ignored, and the question
  // still waits for an answer.
  expect(answers).toEqual([]);
});
