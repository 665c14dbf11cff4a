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
import { alertWith, ask, askAll } from './ask';
import { inDialog } from './places';
import { showExplanation } from './showExplanation';

const theme = themeSlice.read();
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
const open = () => screen.queryAllByRole('dialog').map((dialog) => dialog.querySelector('h2')?.textContent);

const listen = (stream: Observable<unknown>) => {
  const answers: unknown[] = [];
  const next = (answer: unknown) => answers.push(answer);
  const subscription = new Subscription();
  act(() => subscription.add(stream.subscribe({ next, complete: () => answers.push('end') })));
  return { answers, subscription };
};

const question = (title: string) => AlertOb({ title, content: 'Now', okText: 'Yes', cancelText: 'No' });
const sides = (title: string) =>
  ask(
    inDialog,
    alertWith({ title }, [
      { name: 'Left', answer: 'left' },
      { name: 'Right', answer: 'right' },
    ]),
    { kind: 'sides', ifLeft: 'left' },
  );

beforeEach(() => void render(<OverlayHost />));

test.each<[string, () => Observable<unknown>, string, unknown]>([
  ['a question, yes', () => question('Stop?'), 'Yes', true],
  ['a question, no', () => question('Stop?'), 'No', false],
  ['a question, back', () => question('Stop?'), '', false],
  ['two ways, right', () => sides('Where?'), 'Right', 'right'],
  ['two ways, back', () => sides('Where?'), '', 'left'],
])('%s: one answer, and nothing stays', async (_, create, button, expected) => {
  const { answers } = listen(create());
  await (button ? press(button) : userEvent.keyboard('{Escape}'));
  expect(answers).toEqual([expected, 'end']);
  expect(open()).toEqual([]);
});

test('a newer alert takes the place of one of its kind, which ends without an answer', async () => {
  const first = listen(sides('First'));
  const other = listen(question('Other'));
  const second = listen(sides('Second'));
  expect(open()).toEqual(['Other', 'Second']);
  await press('Right');
  await press('Yes');
  expect([first, other, second].map(({ answers }) => answers)).toEqual([
    ['end'],
    [true, 'end'],
    ['right', 'end'],
  ]);
});

test('several questions are only agreed to by a yes to each, also where another one takes its place', async () => {
  const { answers } = listen(askAll([question('Risk?')]));
  const other = listen(question('Other'));
  await press('Yes');
  expect([answers, other.answers]).toEqual([
    [false, 'end'],
    [true, 'end'],
  ]);
});

test.each(['Got it', ''])('an explanation goes on once, left by "%s"', async (button) => {
  const goOn = vi.fn();
  act(() => showExplanation({ title: 'The session is over', content: 'Sign in again' }, goOn));
  await (button ? press(button) : userEvent.keyboard('{Escape}'));
  expect(goOn).toHaveBeenCalledTimes(1);
  expect(open()).toEqual([]);
});

test('the back button belongs to the dialog in front, even when one behind it is drawn anew', async () => {
  const closed: string[] = [];
  const dialog = (name: string) => (
    <CenterDialog theme={theme} onCancel={() => closed.push(name)}>
      {name}
    </CenterDialog>
  );
  const overlays: Overlay[] = [];
  act(() => void overlays.push(...['behind', 'front'].map((name) => showOverlay(() => dialog(name)))));
  act(() => overlays[0]?.update(dialog('behind')));
  await userEvent.keyboard('{Escape}');
  expect(closed).toEqual(['front']);
  act(() => overlays.forEach((overlay) => overlay.destroy()));
});

test('a question goes when nobody waits for its answer any more', () => {
  const { subscription } = listen(question('Stop?'));
  expect(open()).toEqual(['Stop?']);
  act(() => subscription.unsubscribe());
  expect(open()).toEqual([]);
});

test('nobody is asked what was meant for the user before them', async () => {
  const { answers } = listen(question('Sell 5 BTC?'));
  act(() => showExplanation({ title: 'You have 5 BTC', content: 'Now' }));
  act(notifyUserChange);
  expect(open()).toEqual([]);
  expect(answers).toEqual(['end']);
});

test('an alert that can not be drawn takes only itself away, and its question ends', async () => {
  const Broken = () => {
    throw new Error('Broken');
  };
  const other = listen(sides('Where?'));
  const { answers } = listen(ask(inDialog, () => <Broken />));
  expect(answers).toEqual(['end']);
  expect(open()).toEqual(['Where?']);
  await press('Right');
  expect(other.answers).toEqual(['right', 'end']);
});

test('only a yes keeps the tick, and each question begins without one', async () => {
  const onEnough = vi.fn();
  const sure = AlertOb({ title: 'Sure?', okText: 'Yes', cancelText: 'No', onEnough });
  for (const [isTicked, button] of [
    [true, 'No'],
    [false, 'Yes'],
  ] as const) {
    const { answers } = listen(sure);
    if (isTicked) await userEvent.click(screen.getByRole('checkbox', { name: "Don't show this again" }));
    await press(button);
    expect(answers).toEqual([button === 'Yes', 'end']);
  }
  expect(onEnough).not.toHaveBeenCalled();
  listen(sure);
  await userEvent.click(screen.getByRole('checkbox'));
  await press('Yes');
  expect(onEnough).toHaveBeenCalledTimes(1);
});

test('a second tap on what has opened a dialog does not reach it', () => {
  const tap = (name: string) => {
    const button = screen.getByRole('button', { name });
    fireEvent(button, Object.assign(createEvent.click(button), { pageX: 9, pageY: 9 }));
  };
  render(<TouchableOpacity aria-label="Stop" onPress={() => {}} />);
  tap('Stop');
  const { answers } = listen(question('Stop?'));
  tap('Yes');
  expect(answers).toEqual([]);
});
