import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { createRef, useEffect, useState } from 'react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import * as navigation from '@/base/route/navigation';
import { enableDeepLinks, openDeepLink } from '@/base/route/outside';
import { useTheme } from '@/base/theme/styles';
import { answerAndCloseSheets, ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useArePagesCovered } from '@/component/overlay/coverPages';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { Constants } from '@/platform/build/constants';
import { appSheet, discardSheets, openSheet, sheetClosed, useSheets } from './appSheet';
import { BackPressSheetContainer } from './BackPressSheetContainer';
import { useAppCenterSheet } from './centerSheet';
import { useFittingHeight } from './fitToContent';
import { SheetAround } from './sheetAround';
import { SheetContentWrap } from './SheetContentWrap';
import type { SheetAction } from './SheetFooter';
import { SheetFrame } from './SheetFrame';
import { SheetHost } from './SheetHost';
import { SingleBottomSheetModal, type SingleSheet } from './SingleBottomSheetModal';
import { StackCenterSheet } from './StackCenterSheet';

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
const push = (text: string, dismissCallBack?: () => void) =>
  appSheet.push({ content: <p>{text}</p>, snapPoints: [300], dismissCallBack });

const Sheet = ({
  id,
  isClosing,
  content,
}: Pick<ReturnType<typeof useSheets>[number], 'id' | 'isClosing' | 'content'>) => {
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
/** The stack of sheets, without its motion. */
const Sheets = () => useSheets().map((sheet) => <Sheet key={sheet.id} {...sheet} />);

const inSheetAsked = (ifLeft?: boolean) =>
  ask<boolean>(
    inSheet([300]),
    ({ answer }) => (
      <SheetFrame
        title="Stop?"
        actions={[
          { text: 'No', onPress: answerAndCloseSheets(answer(false)) },
          { text: 'Yes', onPress: answerAndCloseSheets(answer(true)) },
        ]}
      >
        It can take a while.
      </SheetFrame>
    ),
    { ifLeft },
  );

test.each<[string, boolean | undefined, unknown[]]>([
  ['Yes', undefined, [true, 'end']],
  ['No', undefined, [false, 'end']],
  ['Drag down', undefined, ['end']],
  ['Drag down', false, [false, 'end']],
])(
  'a question in a sheet, "%s" with %s for leaving: it answers once, and is gone',
  async (button, ifLeft, expected) => {
    const answers: unknown[] = [];
    render(<Sheets />);
    act(() => {
      inSheetAsked(ifLeft).subscribe({
        next: (answer) => answers.push(answer),
        complete: () => answers.push('end'),
      });
    });
    await press(button);
    expect(answers).toEqual(expected);
    expect(screen.queryByRole('heading')).toBeNull();
  },
);

test('closing all sheets tells each once, and spares the one that the answer has opened', async () => {
  render(<Sheets />);
  const lower = vi.fn();
  const upper = vi.fn();
  await act(async () => push('Lower', lower));
  await act(async () => push('Upper', upper));
  await act(async () => {
    push('Next');
    appSheet.dismissAll();
  });
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  expect(screen.getAllByRole('paragraph').map((text) => text.textContent)).toEqual(['Next']);
  act(appSheet.dismissAll);
  expect(screen.queryByRole('paragraph')).toBeNull();
});

test('a page that a push or a link opens is not hidden by sheets, but for one that may not be left', async () => {
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  render(<Sheets />);
  await act(async () => {
    openSheet(<p>Update now</p>, [300], { isLocked: true });
    push('Order');
  });
  enableDeepLinks(new Map([['AppAbout', []]]));
  act(() => openDeepLink('SetPasswordPage'));
  expect(screen.getAllByRole('paragraph')).toHaveLength(2);
  act(() => openDeepLink('AppAbout'));
  expect(navigateTo).toHaveBeenCalledOnce();
  expect(screen.getAllByRole('paragraph').map((text) => text.textContent)).toEqual(['Update now']);
  act(appSheet.dismissAll);
  navigateTo.mockRestore();
});

test('the back button belongs to the sheet in front', async () => {
  render(<SheetHost />);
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
        snapPoints: [300],
      }),
    );
  open('Lower', lower);
  await screen.findByText('Lower');
  open('Upper', upper);
  await userEvent.keyboard('{Escape}');
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  act(() => push('Front'));
  await userEvent.keyboard('{Escape}');
  expect([lower, upper].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

const TwoSteps = () => {
  const [typed, setTyped] = useState('');
  const [isSure, setSure] = useState(false);
  return isSure ? (
    <SheetFrame onBack={() => setSure(false)} actions={[{ text: 'Pay' }]}>{`Pay ${typed}?`}</SheetFrame>
  ) : (
    <SheetFrame actions={[{ text: 'Next', onPress: () => setSure(true) }]}>
      <input value={typed} onChange={({ target }) => setTyped(target.value)} />
    </SheetFrame>
  );
};

test('from a later step, the back button leads to the one before, with what was typed there', async () => {
  render(<SheetHost />);
  act(() => appSheet.push({ content: <TwoSteps />, snapPoints: [300] }));
  await userEvent.type(await screen.findByRole('textbox'), '100');
  for (const goBack of [
    () => userEvent.keyboard('{Escape}'),
    () => userEvent.click(screen.getByText('Back')),
  ]) {
    await userEvent.click(screen.getByText('Next'));
    expect(screen.getByText('Pay 100?')).toBeTruthy();
    await goBack();
    expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('100');
  }
  const sheet = screen.getAllByRole('dialog').at(-1);
  await userEvent.keyboard('{Escape}');
  expect(sheet && getComputedStyle(sheet).pointerEvents).toBe('none');
});

test('on phones, screen readers are kept from the pages and from all but the last of what is above them', async () => {
  const { os } = Constants;
  Object.assign(Constants, { os: 'android' });
  const theme = renderHook(useTheme).result.current;
  const covered = renderHook(useArePagesCovered).result;
  render(<SheetHost />);
  act(() => push('Order'));
  act(() => push('Fees'));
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
  expect([covered.current, isHidden('Fees')]).toEqual([true, false]);
  act(() => discardSheets());
  expect(covered.current).toBe(false);
  Object.assign(Constants, { os });
});

test('a text that was begun in a sheet is asked for before a push takes it away', async () => {
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  render(<SheetHost />);
  const leave = vi.fn(() => true);
  const begun = <BackPressSheetContainer onBack={leave}>Dear all</BackPressSheetContainer>;
  act(() => void openSheet(begun, [300], { asksFirst: true }));
  await screen.findByText('Dear all');
  enableDeepLinks(new Map([['AppAbout', []]]));
  act(() => openDeepLink('AppAbout'));
  expect(leave).toHaveBeenCalledOnce();
  expect(renderHook(useSheets).result.current.at(-1)).toMatchObject({ isClosing: false });
  act(discardSheets);
  navigateTo.mockRestore();
});

test('the dialog in the middle keeps whether it may be closed from outside, and what it showed', async () => {
  const { present, dismiss } = useAppCenterSheet();
  render(<StackCenterSheet />);
  act(() => present(<p>Please choose</p>, false));
  await screen.findByText('Please choose');
  await userEvent.keyboard('{Escape}');
  act(() => present(<p>Again</p>));
  await userEvent.keyboard('{Escape}');
  expect(screen.getByText('Again')).toBeTruthy();
  act(() => present(undefined, true));
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByText('Again')).toBeNull();
  act(() => present());
  expect(screen.getByText('Again')).toBeTruthy();
  act(dismiss);
  act(() => present());
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('a frame shows the buttons that it was given; a disabled one does nothing', async () => {
  const onConfirm = vi.fn();
  render(
    <SheetContentWrap
      {...{ title: 'Stop?', content: 'Now' }}
      {...{ confirmButton: 'Stop', confirmDisabled: true, onConfirm }}
    />,
  );
  const buttons = screen.getAllByRole('button');
  expect(buttons.map((button) => button.textContent)).toEqual(['Stop']);
  await userEvent.click(screen.getByRole('button'), { pointerEventsCheck: 0 });
  expect(onConfirm).not.toHaveBeenCalled();
});

test('a frame with a list of its own holds the sheet still for as long as the list is there', () => {
  const release = vi.fn();
  const hold = vi.fn(() => release);
  const draw = (isFixed: boolean) => (
    <SheetAround value={{ take: () => () => {}, close: () => {}, hold }}>
      <SheetFrame isFixed={isFixed}>Coins</SheetFrame>
    </SheetAround>
  );
  const { rerender } = render(draw(false));
  expect(hold).not.toHaveBeenCalled();
  rerender(draw(true));
  expect([hold, release].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  rerender(draw(false));
  expect(release).toHaveBeenCalledTimes(1);
});

test('a sheet is as high as what it holds, but neither a sliver nor the whole screen', () => {
  vi.useFakeTimers();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 800, scale: 1, fontScale: 1 });
  const { result } = renderHook(() => useFittingHeight(['50%']));
  const heightWith = (content: number) => {
    // Title and buttons take 125 of the first guess.
    act(() => {
      result.current.tell({ sheet: 375, scroll: 250, content });
      vi.runAllTimers();
    });
    return result.current.heights[0];
  };
  expect(result.current.heights).toEqual(['50%']);
  expect([350, 10, 5000].map(heightWith)).toEqual([500, 258, 720]);
  // What scrolls by itself has the room that its opener gives.
  expect(heightWith(0)).toBe('50%');
  vi.useRealTimers();
});

test('a second tap on the button that closes a sheet does nothing', async () => {
  render(<SheetHost />);
  const sell = vi.fn(appSheet.dismissAll);
  act(() => appSheet.push({ content: <button onClick={sell}>Sell</button>, snapPoints: [300] }));
  const button = await screen.findByText('Sell');
  await userEvent.click(button);
  await expect(userEvent.click(button)).rejects.toThrow('pointer-events');
  expect(sell).toHaveBeenCalledTimes(1);
});

test.each([
  ['closes it', undefined, true],
  ['does what its content wants', vi.fn(() => true), false],
])('the back button in the sheet of a page %s', async (_, onBack, isLeaving) => {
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
  const dialog = screen.getByRole('dialog');
  await userEvent.keyboard('{Escape}');
  expect(getComputedStyle(dialog).pointerEvents === 'none').toBe(isLeaving);
  expect(onBack?.mock.calls.length ?? 1).toBe(1);
});

test('a sheet whose content fails says so in its place, and can try again', async () => {
  let isBroken = true;
  const Content = () => {
    if (isBroken) throw new Error('Broken');
    return <p>Fine again</p>;
  };
  render(<SheetHost />);
  act(() => appSheet.push({ content: <Content />, snapPoints: [300] }));
  const retry = await screen.findByText('Try again');
  isBroken = false;
  await userEvent.click(retry);
  expect(screen.getByText('Fine again')).toBeTruthy();
});

const leave = () => {};
test.each<[string, SheetAction[], boolean, (() => void)?]>([
  ['nothing at its foot', [], true],
  ['only the way on there', [{ text: 'Save' }], true],
  ['a button that leaves', [{ text: 'Cancel' }, { text: 'Save' }], false],
  [
    'one that leaves in words of its own',
    [{ text: 'Keep it', onPress: leave }, { text: 'Sell' }],
    false,
    leave,
  ],
])('a sheet with %s shows one way out', (_name, actions, hasCross, onClose) => {
  render(
    <SheetAround value={{ take: () => () => {}, close: leave, leave, hold: () => () => {} }}>
      <SheetFrame title="Price" actions={actions} onClose={onClose}>
        Text
      </SheetFrame>
    </SheetAround>,
  );
  expect(screen.queryByRole('button', { name: 'Close' }) !== null).toBe(hasCross);
});
