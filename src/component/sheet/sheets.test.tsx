/*
 * Tests sheets from opening to closing: the answers and callbacks they give, which of them handles
 * the back button or a deep link, their height, and their buttons. Some tests draw the stack with
 * the plain `Sheets`, others render `SheetHost` or the component concerned. The stack lives
 * outside React, so a sheet can be pushed without a component, and `useSheets` reads the same
 * stack wherever it is called. Direct changes to it are wrapped in `act`, so that React has
 * rendered them before the next check.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { createRef, useEffect, useState } from 'react';
import { Dimensions } from 'react-native';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { enableDeepLinks, openDeepLink } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { useTheme } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { runAndCloseSheets, showQuestion } from '@/component/alert/showQuestion';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useArePagesCovered } from '@/component/overlay/coverPages';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { Constants } from '@/platform/build/constants';
import { appSheet, discardSheets, openSheet, sheetClosed, useSheets } from './appSheet';
import { BackPressSheetContainer } from './BackPressSheetContainer';
import { useAppCenterSheet } from './centerSheet';
import { SheetContentWrap } from './SheetContentWrap';
import { SheetContext } from './sheetContext';
import { SheetFrame } from './SheetFrame';
import { SheetHost } from './SheetHost';
import { SingleBottomSheetModal, type SingleSheet } from './SingleBottomSheetModal';
import { StackCenterSheet } from './StackCenterSheet';
import { useFittingHeight } from './useFittingHeight';

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
const push = (text: string, dismissCallBack?: () => void) =>
  appSheet.push({ content: <p>{text}</p>, dismissCallBack });

const Sheet = ({
  id,
  isClosing,
  content,
}: Pick<ReturnType<typeof useSheets>[number], 'id' | 'isClosing' | 'content'>) => {
  // Stands in for the end of the closing animation: a sheet marked as `isClosing` is reported as
  // closed right after that render. Without this report, sheets closed by a button or by
  // `dismissAll` would stay in the document. "Drag down" reports the closing directly, as no
  // caller has asked for it.
  useEffect(() => {
    if (isClosing) sheetClosed(id);
  }, [id, isClosing]);
  return (
    <div>
      {content}
      <button onClick={() => sheetClosed(id)}>Drag down</button>
    </div>
  );
};
/** Renders the stack of sheets without animations. */
const Sheets = () => useSheets().map((sheet) => <Sheet key={sheet.id} {...sheet} />);

/**
 * Each button gives its answer and closes the sheet. If the sheet is closed in another way, the
 * question ends with `defaultAnswer`, or without an answer if that is undefined.
 */
const askInSheet = (defaultAnswer?: boolean) =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith }) => (
      <SheetFrame
        title="Stop?"
        actions={[
          { text: 'No', onPress: runAndCloseSheets(answerWith(false)) },
          { text: 'Yes', onPress: runAndCloseSheets(answerWith(true)) },
        ]}
      >
        It can take a while.
      </SheetFrame>
    ),
    { answerIfClosed: defaultAnswer },
  );

// Columns: the button to press, the default answer, and what the subscriber receives. 'end' marks
// completion, so comparing the whole list also detects a second answer or a question that never
// completes. Dragging the sheet down without a default gives just ['end'].
test.each<[string, boolean | undefined, unknown[]]>([
  ['Yes', undefined, [true, 'end']],
  ['No', undefined, [false, 'end']],
  ['Drag down', undefined, ['end']],
  ['Drag down', false, [false, 'end']],
])(
  'a question in a sheet, closed with "%s" and %s as its default answer, answers once and disappears',
  async (button, defaultAnswer, expected) => {
    const answers: unknown[] = [];
    render(<Sheets />);
    act(() => {
      askInSheet(defaultAnswer).subscribe({
        next: (answer) => answers.push(answer),
        complete: () => answers.push('end'),
      });
    });
    await press(button);
    expect(answers).toEqual(expected);
    expect(screen.queryByRole('heading')).toBeNull();
  },
);

test('closing all sheets notifies each once, and keeps a sheet that was just opened', async () => {
  render(<Sheets />);
  const lower = vi.fn();
  const upper = vi.fn();
  await act(async () => push('Lower', lower));
  await act(async () => push('Upper', upper));
  // Both calls share one `act`, so "Next" hasn't been rendered yet when `dismissAll` runs. This is
  // the case of a button that opens another sheet and then closes the old ones.
  await act(async () => {
    push('Next');
    appSheet.dismissAll();
  });
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  expect(screen.getAllByRole('paragraph').map((text) => text.textContent)).toEqual(['Next']);
  // "Next" was only spared while it was new: the same call closes it now that it has been
  // rendered.
  act(appSheet.dismissAll);
  expect(screen.queryByRole('paragraph')).toBeNull();
});

test('a deep link closes all sheets except locked ones', async () => {
  // Replaced, so that the link doesn't really navigate and the calls can be counted.
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  render(<Sheets />);
  await act(async () => {
    openSheet(<p>Update now</p>, { isLocked: true });
    push('Order');
  });
  enableDeepLinks(new Map([['AppAbout', []]]));
  act(() => openDeepLink('SetPasswordPage'));
  // No page of this name is enabled for deep links.
  expect(screen.getAllByRole('paragraph')).toHaveLength(2);
  act(() => openDeepLink('AppAbout'));
  // Counts both links: the call comes from 'AppAbout', so the link to 'SetPasswordPage' hasn't
  // navigated either.
  expect(navigateTo).toHaveBeenCalledOnce();
  expect(screen.getAllByRole('paragraph').map((text) => text.textContent)).toEqual(['Update now']);
  act(appSheet.dismissAll);
  navigateTo.mockRestore();
});

test('the back button is handled by the front sheet', async () => {
  render(<SheetHost />);
  // A handler that returns true has dealt with the event. With false, it would be passed on, and
  // the counts below would no longer show that the front sheet stops it.
  const lower = vi.fn(() => true);
  const upper = vi.fn(() => true);
  const open = (text: string, onBack: () => boolean) =>
    act(() =>
      appSheet.push({
        content: (
          <BackPressSheetContainer onBack={onBack}>
            <p>{text}</p>
          </BackPressSheetContainer>
        ),
      }),
    );
  open('Lower', lower);
  await screen.findByText('Lower');
  open('Upper', upper);
  await userEvent.keyboard('{Escape}');
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  act(() => push('Front'));
  // A sheet without a handler closes. The handlers of the sheets behind it aren't called.
  await userEvent.keyboard('{Escape}');
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

/**
 * Both steps render a `SheetFrame` at the same position, so React keeps that component and only
 * changes its props. The input itself is unmounted in the second step, which is why its text is
 * held in the state here.
 */
const TwoSteps = () => {
  const [draftText, setDraftText] = useState('');
  const [isConfirmStep, setConfirmStep] = useState(false);
  return isConfirmStep ? (
    <SheetFrame
      onBack={() => setConfirmStep(false)}
      actions={[{ text: 'Pay' }]}
    >{`Pay ${draftText}?`}</SheetFrame>
  ) : (
    <SheetFrame actions={[{ text: 'Next', onPress: () => setConfirmStep(true) }]}>
      <input value={draftText} onChange={({ target }) => setDraftText(target.value)} />
    </SheetFrame>
  );
};

test('the back button returns to the previous step, which keeps its input', async () => {
  render(<SheetHost />);
  act(() => appSheet.push({ content: <TwoSteps /> }));
  await userEvent.type(await screen.findByRole('textbox'), '100');
  // Both ways back must have the same result. Each round starts at the first step, to which the
  // previous round has returned.
  for (const goBack of [
    () => userEvent.keyboard('{Escape}'),
    () => userEvent.click(screen.getByText('Back')),
  ]) {
    await userEvent.click(screen.getByText('Next'));
    expect(screen.getByText('Pay 100?')).toBeTruthy();
    await goBack();
    expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('100');
  }
  // Fetched before the sheet closes, as it can't be found in the document afterwards. The first
  // step has no `onBack`, so Escape closes the whole sheet instead of going back.
  const sheet = screen.getAllByRole('dialog').at(-1);
  await userEvent.keyboard('{Escape}');
  expect(sheet?.isConnected).toBe(false);
});

test('on phones, screen readers can only access the front sheet or dialog', async () => {
  const { os } = Constants;
  Object.assign(Constants, { os: 'android' });
  const theme = renderHook(useTheme).result.current;
  const covered = renderHook(useArePagesCovered).result;
  render(<SheetHost />);
  act(() => push('Order'));
  act(() => push('Fees'));
  // Looks for a hidden ancestor, as the attribute can be on a container around the text.
  // `getByText` also finds texts that are hidden from screen readers, whereas `getByRole` skips
  // hidden elements by default.
  const isHidden = (text: string) => screen.getByText(text).closest('[aria-hidden="true"]') !== null;
  await screen.findByText('Fees');
  expect([covered.current, isHidden('Order'), isHidden('Fees')]).toEqual([true, true, false]);
  const dialog = render(<CenterDialog theme={theme}>Sure?</CenterDialog>);
  expect([isHidden('Fees'), isHidden('Sure?')]).toEqual([true, false]);
  const above = render(<CenterDialog theme={theme}>Really?</CenterDialog>);
  expect([isHidden('Sure?'), isHidden('Really?')]).toEqual([true, false]);
  above.unmount();
  expect(isHidden('Sure?')).toBe(false);
  dialog.unmount();
  // Without the dialogs, "Fees" is in front again. The pages stay covered until the sheets are
  // gone too.
  expect([covered.current, isHidden('Fees')]).toEqual([true, false]);
  act(() => discardSheets());
  expect(covered.current).toBe(false);
  // `Constants` is a single object shared with the code under test, so the previous platform is
  // put back for the tests that follow.
  Object.assign(Constants, { os });
});

test('asks for confirmation before a deep link closes a sheet with unsaved text', async () => {
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  render(<SheetHost />);
  const leave = vi.fn(() => true);
  const draftSheet = <BackPressSheetContainer onBack={leave}>Dear all</BackPressSheetContainer>;
  // `void` keeps the result of `openSheet` from `act`, which would treat a returned promise as
  // asynchronous work to wait for.
  act(() => void openSheet(draftSheet, { asksFirst: true }));
  await screen.findByText('Dear all');
  enableDeepLinks(new Map([['AppAbout', []]]));
  act(() => openDeepLink('AppAbout'));
  // With `asksFirst`, the link runs the content's handler for the back button instead of closing
  // the sheet. This handler returns true without closing anything, so the sheet must still be
  // open, as if the user had yet to confirm.
  expect(leave).toHaveBeenCalledOnce();
  expect(renderHook(useSheets).result.current.at(-1)).toMatchObject({ isClosing: false });
  act(discardSheets);
  navigateTo.mockRestore();
});

test('the centred dialog keeps its content and whether it can be closed', async () => {
  // Called outside a component, which works only as long as this function uses no React hooks.
  const { present, dismiss } = useAppCenterSheet();
  render(<StackCenterSheet />);
  // The second argument is whether the user can close the dialog. Omitted arguments keep the previous values.
  act(() => present(<p>Please choose</p>, false));
  await screen.findByText('Please choose');
  await userEvent.keyboard('{Escape}');
  act(() => present(<p>Again</p>));
  await userEvent.keyboard('{Escape}');
  expect(screen.getByText('Again')).toBeTruthy();
  // Undefined content counts as omitted: "Again" stays, and only the permission to close changes.
  // The next Escape therefore succeeds where the two before it had no effect.
  act(() => present(undefined, true));
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByText('Again')).toBeNull();
  act(() => present());
  expect(screen.getByText('Again')).toBeTruthy();
  // Unlike the Escape key, `dismiss` also removes the content, so `present` has nothing to show.
  act(dismiss);
  act(() => present());
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('shows only the given buttons, and ignores taps on disabled ones', async () => {
  const onConfirm = vi.fn();
  render(
    <SheetContentWrap
      {...{ title: 'Stop?', content: 'Now' }}
      {...{ confirmButton: 'Stop', confirmDisabled: true, onConfirm }}
    />,
  );
  const buttons = screen.getAllByRole('button');
  expect(buttons.map((button) => button.textContent)).toEqual(['Stop']);
  // `userEvent` refuses to click an element whose style ignores the pointer. Without this check
  // the click is sent anyway, so the test covers the handler and not just the style.
  await userEvent.click(screen.getByRole('button'), { pointerEventsCheck: 0 });
  expect(onConfirm).not.toHaveBeenCalled();
});

test('content that scrolls by itself prevents dragging while it is mounted', () => {
  // `hold` prevents dragging until `release` is called.
  const release = vi.fn();
  // One function for all renders: `usePreventSheetDrag` runs its effect again if `preventDragging`
  // changes, so a new function for each render would add calls that have nothing to do with
  // `isFixed`.
  const hold = vi.fn(() => release);
  const draw = (isFixed: boolean) => (
    <SheetContext value={{ addBackHandler: () => () => {}, close: () => {}, preventDragging: hold }}>
      <SheetFrame isFixed={isFixed}>Coins</SheetFrame>
    </SheetContext>
  );
  const { rerender } = render(draw(false));
  expect(hold).not.toHaveBeenCalled();
  rerender(draw(true));
  expect([hold, release].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  rerender(draw(false));
  expect(release).toHaveBeenCalledTimes(1);
});

describe('the height of a sheet', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // A fixed screen height makes the expected values exact: 90% of 800 is 720, and half of it is
    // 400.
    vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 800, scale: 1, fontScale: 1 });
  });
  afterEach(() => void vi.useRealTimers());

  const renderHeight = () => {
    // An open sheet. Content that scrolls by itself gets half of the screen.
    const { result } = renderHook(() => useFittingHeight(false, '50%'));
    // Runs an event and waits until the meter has measured. It does so one frame and 30 ms after
    // the last report, which 100 ms cover. The height is read from `result.current` afterwards, as
    // each render returns a new object.
    const heightAfter = (event: () => void) => {
      act(() => {
        event();
        vi.advanceTimersByTime(100);
      });
      return result.current.height;
    };
    // The meter is created once and kept in a state, so these functions stay valid across renders.
    const { report, startLoading } = result.current.meter;
    // Title and buttons take up 125 pixels.
    const heightWith = (content: number) => heightAfter(() => report({ body: 375, scroll: 250, content }));
    return { heightAfter, heightWith, startLoading };
  };

  test('follows its content, within limits', () => {
    const { heightWith } = renderHeight();
    // 350 plus 125 and the handle of 25; the minimum; 90% of the screen.
    expect([350, 10, 5000].map(heightWith)).toEqual([500, 258, 720]);
    // Content that scrolls by itself uses the requested height.
    expect(heightWith(0)).toBe(400);
  });

  test('is unknown until the content has loaded, and stays while it loads again', () => {
    const { heightAfter, heightWith, startLoading } = renderHeight();
    // While this loader is active, the report of 50 is stored but gives no height. Ending it
    // triggers a new measurement: 50 + 125 + 25 = 200, which opens the sheet at the minimum of
    // 258.
    let endLoading = startLoading();
    expect(heightWith(50)).toBeUndefined();
    heightAfter(endLoading);
    expect(heightWith(350)).toBe(500);
    // The sheet is open now, so a loader freezes its height at 500 instead of making it undefined.
    // The reported 50 takes effect when loading ends.
    endLoading = startLoading();
    expect(heightWith(50)).toBe(500);
    expect(heightAfter(endLoading)).toBe(258);
  });

  test('is known after a while even if the content is still loading', () => {
    const { heightAfter, heightWith, startLoading } = renderHeight();
    // The returned function is never called, so the loader stays active. After the timeout, the
    // meter uses the sizes reported so far: 200 + 125 + 25 = 350.
    startLoading();
    expect(heightWith(200)).toBeUndefined();
    expect(heightAfter(() => vi.advanceTimersByTime(8000))).toBe(350);
  });
});

test('ignores a second tap on the button that closes a sheet', async () => {
  render(<SheetHost />);
  // Wraps the real function, so the first tap does close the sheet while the calls are counted.
  const sell = vi.fn(appSheet.dismissAll);
  act(() => appSheet.push({ content: <button onClick={sell}>Sell</button> }));
  const button = await screen.findByText('Sell');
  await userEvent.click(button);
  await userEvent.click(button);
  expect(sell).toHaveBeenCalledTimes(1);
});

test.each([
  ['closes it', undefined, true],
  ['calls the handler of its content', vi.fn(() => true), false],
])("the back button in a page's sheet %s", async (_, onBack, isLeaving) => {
  // `enableHardwareBack` has no effect here, as `BackPressSheetContainer` handles the back button.
  const sheet = createRef<SingleSheet>();
  render(
    <>
      <SingleBottomSheetModal ref={sheet} name="slippage" snapPoints={[300]} enableHardwareBack={false}>
        <BackPressSheetContainer onBack={onBack}>
          <p>Slippage</p>
        </BackPressSheetContainer>
      </SingleBottomSheetModal>
      <OverlayHost />
    </>,
  );
  act(() => sheet.current?.present());
  // Kept from before the key press, as `getByRole` would throw once the dialog is gone.
  const dialog = screen.getByRole('dialog');
  await userEvent.keyboard('{Escape}');
  expect(dialog.isConnected).toBe(!isLeaving);
  // Without a handler, there are no calls to count.
  expect(onBack?.mock.calls.length ?? 1).toBe(1);
});

test('a sheet that is opened again during its closing animation stays open', async () => {
  const sheet = createRef<SingleSheet>();
  const onDismiss = vi.fn();
  render(
    <>
      <SingleBottomSheetModal ref={sheet} name="candles" onDismiss={onDismiss}>
        <p>Candles</p>
      </SingleBottomSheetModal>
      <OverlayHost />
    </>,
  );
  act(() => sheet.current?.present());
  const dialog = screen.getByRole('dialog');
  // Tests skip the animation, so both are called at once.
  act(() => {
    sheet.current?.dismiss();
    sheet.current?.present();
  });
  // The first dialog does leave the document. "Candles" is therefore found in the one that
  // `present` has opened, and the missing `onDismiss` call shows that the page never sees the
  // sheet as closed.
  await waitFor(() => expect(dialog.isConnected).toBe(false));
  expect(screen.getByText('Candles')).toBeTruthy();
  expect(onDismiss).not.toHaveBeenCalled();
});

test('shows an error in a sheet that fails to render, with a retry', async () => {
  // Read on each render of `Content`. Changing it renders nothing by itself, so the content only
  // recovers when the retry renders it again.
  let isBroken = true;
  const Content = () => {
    if (isBroken) throw new Error('Broken');
    return <p>Fine again</p>;
  };
  render(<SheetHost />);
  act(() => appSheet.push({ content: <Content /> }));
  const retry = await screen.findByText('Try again');
  isBroken = false;
  await userEvent.click(retry);
  expect(screen.getByText('Fine again')).toBeTruthy();
});

/**
 * The same function must be used in the table and as `onClose`, because `useCloseAction` compares
 * the two by identity. In the row with only "Save", both are undefined, which doesn't count as a
 * match, so the cross is shown.
 */
const leave = () => {};
test.each<[string, ButtonAction[], boolean, (() => void)?]>([
  ['no buttons', [], true],
  ['only a primary button', [{ text: 'Save' }], true],
  ['a cancel button', [{ text: 'Cancel' }, { text: 'Save' }], false],
  // A button whose action is also the sheet's `onClose` counts as a close button.
  ['a custom button that closes it', [{ text: 'Keep it', onPress: leave }, { text: 'Sell' }], false, leave],
])('a sheet with %s shows exactly one close button', (_name, actions, hasCross, onClose) => {
  // The context is given directly, as the cross falls back to `requestClose` if there is no
  // `onClose`. Without either, no row could show it.
  render(
    <SheetContext
      value={{
        addBackHandler: () => () => {},
        close: leave,
        requestClose: leave,
        preventDragging: () => () => {},
      }}
    >
      <SheetFrame title="Price" actions={actions} onClose={onClose}>
        Text
      </SheetFrame>
    </SheetContext>,
  );
  expect(screen.queryByRole('button', { name: 'Close' }) !== null).toBe(hasCross);
});
