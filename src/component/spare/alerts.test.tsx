/*
 * Runs the alerts, sheets and questions against the real sheet store and overlay host, and closes
 * them the way a user would. Most helpers below create one kind of alert and return its stream.
 * `listen` subscribes to such a stream and records the answers and the completion in one array, so
 * that a test can compare both at once. The sheet store is shared by all tests and is therefore
 * emptied before each of them, and the two hosts are rendered anew.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useEffect } from 'react';
import { Keyboard } from 'react-native';
import { type Observable, Subject, Subscription, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { AlertOb } from '@/component/alert/AlertOb';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { appSheet, sheetClosed, useSheets } from '@/component/sheet/appSheet';
import { Alert, NormalAlert, ShowRootView, SingleAlert } from './alerts';
import { SecondEnterAlert, useRxCheckableModal } from './checkboxAlerts';
import {
  ShowRootBannerAlert,
  ShowRootSheetCheckAlert,
  ShowRootSheetLinkAlert,
  ShowRootSheetSingleAlert,
  useSingleAlertSheet,
  useTooltipSheet,
} from './sheetAlerts';
import {
  commonAlertShow,
  CommonAlertSheet,
  destroy,
  SelectorSheet,
  useAdjustTextSheet,
  useConfirmSheet,
} from './sheetQuestions';

const theme = themeSlice.read();
/**
 * `getByRole` throws unless exactly one button matches, so each press also checks that no second
 * alert offers the same button.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
/**
 * Every alert is recognised by its heading. The titles come in document order, those of sheets
 * before those of overlays.
 */
const openTitles = () => screen.queryAllByRole('heading').map(({ textContent }) => textContent);

type OpenSheet = ReturnType<typeof useSheets>[number];
const TestSheet = ({ id, isClosing, content, options }: OpenSheet) => {
  useEffect(() => {
    // A dismissed sheet is only marked as closing, and the host has to report when it is gone.
    // Without an animation to wait for, this happens at once.
    if (isClosing) sheetClosed(id);
  }, [id, isClosing]);
  // The label exposes the height, so that tests can look it up by name. The extra button stands
  // for the drag gesture, and is missing where the sheet forbids it.
  return (
    <section aria-label={`Sheet of ${options.scrollingHeight}`}>
      {content}
      {options.dismissOnPanDown !== false && <button onClick={() => sheetClosed(id)}>Drag down</button>}
    </section>
  );
};
/** Renders the open sheets without animations. */
const TestSheets = () => useSheets().map((sheet) => <TestSheet key={sheet.id} {...sheet} />);

const listen = (stream: Observable<unknown>) => {
  // The same array is filled for as long as the stream runs. Tests can therefore take it out of
  // the result early and compare it after later presses.
  const answers: unknown[] = [];
  const next = (answer: unknown) => answers.push(answer);
  const subscription = new Subscription();
  // `act` makes React render the changes before the next line looks for them. The 'end' entry
  // reveals an alert that answers but never completes.
  act(() => subscription.add(stream.subscribe({ next, complete: () => answers.push('end') })));
  return { answers, subscription };
};

beforeEach(() => {
  act(appSheet.dismissAll);
  render(
    <>
      <TestSheets />
      <OverlayHost />
    </>,
  );
});

const single = () => SingleAlert({ title: 'Done', enterText: 'Fine' });
const twoSides = (title = 'Where?') => NormalAlert({ title, leftText: 'Left', rightText: 'Right' });
const withTick = (checkEffect?: (isTicked: boolean) => Observable<unknown>) =>
  SecondEnterAlert({
    title: 'Sure?',
    leftText: 'No',
    rightText: 'Yes',
    secondEnterText: 'Enough',
    checkEffect,
  });
const common = () => CommonAlertSheet(appSheet, 'Stop?', 'Now', $st, theme, 'No', 'Yes', [250]);
/**
 * The hook is called in a throwaway component, and the function it returns is called right away.
 */
const confirm = () =>
  renderHook(() => useConfirmSheet({ title: 'Stop?', content: 'Now', snapPoints: [300] })).result.current();
const items = [
  { key: 'a', name: 'Arithmetic' },
  { key: 'g', name: 'Geometric' },
];
/**
 * 'g' is selected from the start, so confirming without a choice answers 'g'.
 */
const select = () => SelectorSheet(appSheet, 'Spacing', 'Of the grid', items, 'g');
const modal = () =>
  renderHook(() => useRxCheckableModal({ title: 'Sure?', content: 'Now' })).result.current.alertModal();

/** The phone's back button, for which Escape stands in browsers. */
const backButton = '';
// Each row ends with the expected answers. Without any, the alert completes without an answer.
test.each<[string, string, () => Observable<unknown>, unknown[]]>([
  ['SingleAlert', 'Fine', single, [true]],
  ['SingleAlert', backButton, single, [true]],
  ['NormalAlert', 'Right', twoSides, ['right']],
  ['NormalAlert', 'Left', twoSides, ['left']],
  ['NormalAlert', backButton, twoSides, ['left']],
  ['SecondEnterAlert', 'Yes', withTick, [true]],
  ['SecondEnterAlert', backButton, withTick, [false]],
  ['useRxCheckableModal', 'Confirm', modal, [true]],
  ['useRxCheckableModal', 'Cancel', modal, [false]],
  ['useRxCheckableModal', backButton, modal, []],
  // "1" stands for the confirmation, "0" for the other button.
  ['CommonAlertSheet', 'Yes', common, ['1']],
  ['CommonAlertSheet', 'No', common, ['0']],
  ['CommonAlertSheet', 'Drag down', common, []],
  ['useConfirmSheet', 'Confirm', confirm, [true]],
  ['useConfirmSheet', 'Cancel', confirm, [false]],
  ['useConfirmSheet', 'Drag down', confirm, [false]],
  ['SelectorSheet', 'Confirm', select, ['g']],
  ['SelectorSheet', 'Cancel', select, [undefined]],
  ['SelectorSheet', 'Drag down', select, [undefined]],
])('%s, closed with "%s", answers once and is gone', async (_, button, create, expected) => {
  const { answers } = listen(create());
  // Proves that the alert was open, as the check for no titles at the end would otherwise pass for
  // one that never appeared.
  expect(openTitles()).toHaveLength(1);
  await (button === backButton ? userEvent.keyboard('{Escape}') : press(button));
  // The whole array is compared, so a second answer fails too. For a row without answers it must
  // be just ['end'].
  expect(answers).toEqual([...expected, 'end']);
  expect(openTitles()).toEqual([]);
});

test('a new alert only replaces one of the same kind, which completes without an answer', async () => {
  const first = listen(twoSides('First'));
  listen(withTick());
  listen(single());
  // `Alert` and `AlertOb` are of the same kind.
  act(() => void Alert.show({ title: 'Old', okText: 'OK' }));
  // Replaces 'Old', which was opened through `Alert`.
  const question = listen(AlertOb({ title: 'New', okText: 'OK' }));
  listen(twoSides('Second'));
  // 'First' and 'Old' are gone. The alerts of other kinds stay open together, in the order in
  // which they were opened.
  expect(openTitles()).toEqual(['Sure?', 'Done', 'New', 'Second']);
  await press('OK');
  expect([first.answers, question.answers]).toEqual([['end'], [true, 'end']]);
  // Closes the remaining alerts, since the setup before each test only dismisses sheets.
  for (const name of ['Yes', 'Fine', 'Left']) await press(name);
});

test('an alert stays until it is closed, even without subscribers', async () => {
  const { answers, subscription } = listen(single());
  // Ends the listening but not the alert, which is why no answer is recorded below.
  act(() => subscription.unsubscribe());
  expect(openTitles()).toEqual(['Done']);
  await press('Fine');
  expect([openTitles(), answers]).toEqual([[], []]);
});

test('Alert reports how it was closed, and can be hidden by its handle', async () => {
  const calls: string[] = [];
  let handle: unknown;
  // Each call opens the same alert again and stores the new handle, so every way of closing starts
  // from a fresh one.
  const show = () =>
    act(() => {
      handle = Alert.show({
        title: 'Stop?',
        okText: 'Yes',
        cancelText: 'No',
        onOk: () => calls.push('ok'),
        onCancel: () => calls.push('cancel'),
        onClose: () => calls.push('close'),
      });
    });
  show();
  await press('Yes');
  show();
  await press('No');
  show();
  // The back button is neither of the two answers, so it must end in `onClose`.
  await userEvent.keyboard('{Escape}');
  show();
  // An unknown handle must leave the open alert alone.
  act(() => Alert.hide('no handle'));
  expect(openTitles()).toEqual(['Stop?']);
  act(() => Alert.hide(handle));
  // Three ways of closing lead to one call each: a button doesn't trigger `onClose` as well, and
  // hiding by the handle calls nothing.
  expect([openTitles(), calls]).toEqual([[], ['ok', 'cancel', 'close']]);
});

test('root views can close themselves', async () => {
  act(() => {
    // Both views are open at once and get their closing function under different names,
    // `onDismiss` and `onClose`.
    ShowRootView(({ onDismiss }) => <button onClick={onDismiss}>One</button>);
    Alert.showComponent(({ onClose }) => <button onClick={onClose}>Two</button>);
  });
  await press('One');
  await press('Two');
  expect(screen.queryByRole('button')).toBeNull();
});

test('a ticked box is saved before the alert answers, and only if the user confirms', async () => {
  // Emits only when told to, which holds the saving open long enough to look at the alert in
  // between.
  const saved = new Subject<void>();
  const save = vi.fn((): Observable<unknown> => saved);
  const declined = listen(withTick(save));
  await userEvent.click(screen.getByRole('checkbox', { name: 'Enough' }));
  await press('No');
  // The box was ticked, but declining answers at once and saves nothing.
  expect([declined.answers, save.mock.calls]).toEqual([[false, 'end'], []]);
  const { answers } = listen(withTick(save));
  await userEvent.click(screen.getByRole('checkbox'));
  await press('Yes');
  // The effect has been called with the state of the box, while the answer still waits for it.
  expect([answers, save.mock.calls]).toEqual([[], [[true]]]);
  // One emitted value is enough to release the answer; the stream needn't complete.
  act(() => saved.next());
  expect(answers).toEqual([true, 'end']);
  // `checkEffect` also runs for an unticked box. Its error doesn't prevent the answer.
  const failing = listen(withTick(() => throwError(() => new Error('Full'))));
  await press('Yes');
  expect(failing.answers).toEqual([true, 'end']);
});

test("a page's question reports its ticked box, and closes with the page", async () => {
  const onChecked = vi.fn();
  // Neither `content` nor a text for the box is given, so the box is found by its default label.
  const page = renderHook(() => useRxCheckableModal({ title: 'Sure?', onChecked }));
  listen(page.result.current.alertModal());
  await userEvent.click(screen.getByRole('checkbox', { name: "Don't show this again" }));
  await press('Confirm');
  expect(onChecked.mock.calls).toEqual([[true]]);
  const { answers } = listen(page.result.current.alertModal());
  // Unmounting stands for leaving the page. The open question disappears and its stream completes
  // without an answer.
  act(page.unmount);
  expect([openTitles(), answers]).toEqual([[], ['end']]);
});

// The last value: whether the user can close the sheet by dragging it down.
test.each<[string, (onPress: () => void) => void, string, boolean]>([
  [
    'single',
    (onPress) =>
      ShowRootSheetSingleAlert({
        title: 'Check',
        content: <p>An element</p>,
        actions: [{ text: 'Go', onPress }],
        snapPoints: [337],
      }),
    'An element',
    true,
  ],
  [
    'link',
    (onPress) =>
      ShowRootSheetLinkAlert(theme, 'Check', 'A text', 'More', () => {}, [{ text: 'Go', onPress }], [337]),
    'More',
    true,
  ],
  [
    'check',
    (onPress) => ShowRootSheetCheckAlert(theme, 'Check', 'A text', 'Read', [{ text: 'Go', onPress }], [337]),
    'Read',
    false,
  ],
  [
    'banner',
    (onPress) =>
      ShowRootBannerAlert(
        {
          title: 'Check',
          content: 'A text',
          actions: [{ text: 'Go', onPress }],
          img: { uri: 'data:,' },
          imgWidth: 9,
          imgHeight: 9,
        },
        [337],
      ),
    'A text',
    true,
  ],
])('the %s alert in a sheet runs its action and closes', async (_, show, text, canDrag) => {
  // The action itself closes nothing, so the sheet must do that on its own after the press.
  const onPress = vi.fn();
  act(() => show(onPress));
  // The height of 337 shows that the `snapPoints` of each function reach the sheet.
  expect(screen.getByRole('region', { name: 'Sheet of 337' }).textContent).toContain(text);
  expect(screen.queryByRole('button', { name: 'Drag down' }) !== null).toBe(canDrag);
  await press('Go');
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(openTitles()).toEqual([]);
});

test('a sheet confirms with the arguments of `present`, once the validation succeeds', async () => {
  const onConform = vi.fn();
  // Rejects the first press and accepts the later ones.
  const onValidate = vi.fn(() => true).mockReturnValueOnce(false);
  const texts = { title: 'Stop?', conformText: 'Yes', cancelText: 'No' };
  // The type argument lists the parameters of `present`, which `onConform` receives in turn.
  const { result } = renderHook(() =>
    useSingleAlertSheet<[string, number]>({ ...texts, onConform, onValidate }),
  );
  act(() => result.current.present('a', 1));
  await press('Yes');
  // A failed validation keeps the sheet open and confirms nothing.
  expect([openTitles(), onConform.mock.calls]).toEqual([['Stop?'], []]);
  await press('Yes');
  // The arguments have survived the rejected press, so `present` needn't be called again.
  expect([openTitles(), onConform.mock.calls]).toEqual([[], [['a', 1]]]);
});

test.each([true, false])(
  'a tooltip only hides the keyboard with `keyboardDismissible`: %s',
  async (keyboardDismissible) => {
    // The keyboard is reported as visible, so that there is something to hide in both rows.
    vi.spyOn(Keyboard, 'isVisible').mockReturnValue(true);
    // `mockClear` drops the calls of the previous row, which would otherwise be counted again.
    const dismiss = vi.spyOn(Keyboard, 'dismiss').mockClear();
    const { result } = renderHook(() =>
      useTooltipSheet({ title: 'Margin', content: 'Why', conformText: 'Fine', keyboardDismissible }),
    );
    act(() => result.current.present());
    expect(dismiss).toHaveBeenCalledTimes(keyboardDismissible ? 1 : 0);
    await press('Fine');
    expect(openTitles()).toEqual([]);
  },
);

test('only one common alert is shown at a time, and its single button closes it', async () => {
  const cancelAction = vi.fn();
  const confirmActon = vi.fn();
  const actions = { cancelAction, confirmActon, confirmTitle: 'Yes' };
  const show = (title: string, singleButton = false) =>
    act(() => void commonAlertShow({ title, singleButton, ...actions }));
  show('First');
  show('Second');
  expect(openTitles()).toEqual(['Second']);
  await press('Yes');
  // Only the press counts: replacing 'First' has called neither action.
  expect([cancelAction, confirmActon].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  // A single button calls `cancelAction`, although it has the title of the confirmation. So does dragging the sheet down.
  for (const name of ['Yes', 'Drag down']) {
    show('Over', true);
    await press(name);
  }
  // Both ways of closing the single button's sheet add one cancellation, and the confirmation
  // stays at 1.
  expect([cancelAction, confirmActon].map(({ mock }) => mock.calls.length)).toEqual([2, 1]);
  // Opened to be closed by code instead of by the user.
  show('Third');
  act(destroy);
  // Has no effect without an open alert.
  act(destroy);
  expect(openTitles()).toEqual([]);
});

test('another option can be selected, in a sheet with the default height', async () => {
  const { answers } = listen(select());
  // `select` passes no height, so this is the default one.
  expect(screen.getByRole('region', { name: 'Sheet of 433' })).toBeTruthy();
  // Choosing an option only marks it. The answer follows with the confirmation, and is then 'a'
  // instead of the initial 'g'.
  await userEvent.click(screen.getByRole('radio', { name: 'Arithmetic' }));
  await press('Confirm');
  expect(answers).toEqual(['a', 'end']);
});

test('a text sheet is closed by its caller', async () => {
  const { result } = renderHook(useAdjustTextSheet);
  // The callback does the closing here, as the sheet leaves that to its caller. The mock wraps the
  // real `dismiss` to count the calls as well.
  const onConfirm = vi.fn(appSheet.dismiss);
  act(() => result.current({ title: 'Terms', content: 'Long', confirmButton: 'Fine', onConfirm }));
  expect(screen.getByRole('region', { name: 'Sheet of 60%' })).toBeTruthy();
  await press('Fine');
  expect([openTitles(), onConfirm.mock.calls.length]).toEqual([[], 1]);
});
