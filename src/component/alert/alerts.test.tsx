import { act, createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ComponentProps, useEffect } from 'react';
import { defer, EMPTY, type Observable, Subject, Subscription } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { tellUserChange } from '@/network/user/userChange';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { CenterDialog } from '../overlay/CenterDialog';
import { OverlayHost } from '../overlay/OverlayHost';
import { type Overlay, showOverlay } from '../overlay/overlays';
import type { SheetView } from '../sheet/SheetView';
import { AlertOb, NormalAlert, SingleAlert } from './Alert';
import { ask } from './ask';
import { inDialog } from './places';
import { commonAlertShow, destroy } from './commonAlert';
import { SecondEnterAlert } from './SecondEnterAlert';

/** A sheet without its motion. */
vi.mock('../sheet/SheetView', () => ({
  SheetView: ({ children, isClosing, onClosed }: ComponentProps<typeof SheetView>) => {
    useEffect(() => {
      if (isClosing) onClosed();
    }, [isClosing, onClosed]);
    return (
      <>
        {children}
        <button onClick={onClosed}>Drag down</button>
      </>
    );
  },
}));

const theme = themeSlice.read();
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
const open = () => screen.queryAllByRole('dialog').map((dialog) => dialog.querySelector('h1')?.textContent);

const listen = (stream: Observable<unknown>) => {
  const answers: unknown[] = [];
  const next = (answer: unknown) => answers.push(answer);
  const subscription = new Subscription();
  act(() => subscription.add(stream.subscribe({ next, complete: () => answers.push('end') })));
  return { answers, subscription };
};

const question = (title: string) =>
  AlertOb({ theme, title, content: 'Now', okText: 'Yes', cancelText: 'No' });
const sides = (title: string) => NormalAlert({ theme, title, leftText: 'Left', rightText: 'Right' });

beforeEach(() => void render(<OverlayHost />));

test.each<[string, () => Observable<unknown>, string, unknown]>([
  ['a question, yes', () => question('Stop?'), 'Yes', true],
  ['a question, no', () => question('Stop?'), 'No', false],
  ['a question, back', () => question('Stop?'), '', false],
  ['two ways, right', () => sides('Where?'), 'Right', 'right'],
  ['two ways, back', () => sides('Where?'), '', 'left'],
  ['a notice, back', () => SingleAlert({ theme, title: 'Done', content: '', enterText: 'Fine' }), '', true],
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

test('whoever only informs may leave: the alert stays until it is read', async () => {
  const notice = AlertOb({ theme, title: 'Read this', content: 'Now', okText: 'Fine' });
  const { answers, subscription } = listen(notice);
  act(() => subscription.unsubscribe());
  expect(open()).toEqual(['Read this']);
  await press('Fine');
  expect(open()).toEqual([]);
  expect(answers).toEqual([]);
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
  listen(AlertOb({ theme, title: 'You have 5 BTC', content: 'Now', okText: 'Fine' }));
  act(tellUserChange);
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

test('a refusal keeps no tick', async () => {
  const checkEffect = vi.fn(() => EMPTY);
  const texts = { leftText: 'No', rightText: 'Yes', secondEnterText: "Don't ask again" };
  const { answers } = listen(
    SecondEnterAlert({ theme, title: 'Sure?', ...texts, ignoreCheck: true, checkEffect }),
  );
  await userEvent.click(screen.getByRole('checkbox'));
  await press('No');
  expect(answers).toEqual([false, 'end']);
  expect(checkEffect).not.toHaveBeenCalled();
});

test('a tick is kept before the alert answers', async () => {
  const keeping = new Subject<void>();
  const checkEffect = vi.fn(() => keeping);
  const texts = { leftText: 'No', rightText: 'Yes', secondEnterText: "Don't ask again" };
  const { answers } = listen(SecondEnterAlert({ theme, title: 'Sure?', ...texts, checkEffect }));
  await userEvent.click(screen.getByRole('checkbox', { name: "Don't ask again" }));
  await press('Yes');
  expect(checkEffect.mock.calls).toEqual([[true]]);
  expect(answers).toEqual([]);
  act(() => keeping.complete());
  expect(answers).toEqual([true, 'end']);
});

test.each(['Got it', 'Drag down'])('an alert with one button goes on once, left by "%s"', async (way) => {
  const goOn = vi.fn();
  const options = { $st, theme, title: 'The session is over', confirmTitle: 'Got it', singleButton: true };
  const { answers } = listen(defer(() => commonAlertShow({ ...options, confirmActon: goOn })));
  expect(answers).toEqual(['end']);
  await userEvent.click(await screen.findByRole('button', { name: way }));
  expect(goOn).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole('button')).toBeNull();
});

test('all common alerts go at once, without doing their work', async () => {
  const cancelAction = vi.fn();
  const show = (title: string) => commonAlertShow({ $st, theme, title, singleButton: true, cancelAction });
  for (const title of ['First', 'Second']) {
    act(() => void show(title));
    await screen.findByText(title);
  }
  act(destroy);
  expect(screen.queryByRole('button')).toBeNull();
  expect(cancelAction).not.toHaveBeenCalled();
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
