/*
 * Checks toasts from the call to the text on the screen, and the haptic feedback that goes with
 * them. A `ToastHost` is rendered for each test, and fake timers keep a toast in place until the
 * test moves the clock. The list of toasts lives outside React and outlasts a test, so the cleanup
 * has to empty it.
 */
import { act, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { toastBottom } from '@/component/spare/toasts';
import * as haptics from '@/platform/device/haptics';
import { AppHapticType, hapticTrigger } from './hapticTrigger';
import { showErrorToast, toast, toastError, toastPosition } from './toast';
import { ToastHost } from './ToastHost';

beforeEach(() => {
  vi.useFakeTimers();
  render(<ToastHost />);
});
afterEach(() => {
  // Lets the remaining toasts run out, or they would show up in the next test. This has to happen
  // before the real timers return, and within `act` because each removal updates the host.
  act(() => vi.runAllTimers());
  vi.useRealTimers();
});

const shownTexts = () => screen.queryAllByRole('status').map((view) => view.textContent);
/**
 * A record that contains itself can't be written as JSON, which tests the fallback text.
 */
const circular: Record<string, unknown> = {};
circular.self = circular;

test.each<[string, () => void, string[]]>([
  ['no message', () => toast(), ['...']],
  ['an empty message', () => toast(''), ['null value']],
  ['a number', () => toastBottom(12), ['12']],
  // Shown 100 pixels from the top.
  ['a record', () => toastPosition({ a: 1 }, 100), ['{"a":1}']],
  ['an error with a code', () => toastError({ message: 'Failed', code: 7 }), ['Failed\nCode: 7']],
  [
    'an error with a reason',
    () => toastError({ message: 'Failed', code: 7, reason: 'low' }),
    ['Failed\nCode: low'],
  ],
  [
    'a lost connection',
    () => toastError({ message: 'No connection', code: 'ERR_NETWORK' }),
    ['No connection'],
  ],
  ['an error without a message', () => toastError({ code: 7 }), ['{"code":7}']],
  ['a thrown error', () => toastError(new Error('Broken')), ['Broken']],
  ['a circular error', () => toastError(circular), ['[object Object]']],
  [
    'code that failed to load',
    () => showErrorToast(new TypeError('Failed to fetch dynamically imported module: https://a.test/b.js')),
    ['Please check your connection and try again.'],
  ],
  ['no error', () => [undefined, null, 0, 5, true].forEach(toastError), []],
  // The app's own text for the code replaces the message.
  [
    'a known code',
    () => showErrorToast({ message: 'x', code: 3841 }),
    ['The exchange gave no answer. Please try again.\nCode: 3841'],
  ],
])('the toast for %s', (_, show, expected) => {
  // `act` lets the host draw the new toast before its text is read.
  act(show);
  expect(shownTexts()).toEqual(expected);
});

test('a toast disappears after its duration, or when another one takes its position', () => {
  act(() => toast('a'));
  act(() => toastBottom('b'));
  expect(shownTexts()).toEqual(['a', 'b']);
  // Replaces "a", which is also at the top, and joins the end of the list. That is why "b" now
  // comes first.
  act(() => toast('c', 3000));
  expect(shownTexts()).toEqual(['b', 'c']);
  // Short texts are shown for 2 seconds, and "c" for 3.
  act(() => vi.advanceTimersByTime(2000));
  expect(shownTexts()).toEqual(['c']);
});

test('haptic feedback is triggered unless it is turned off in the settings', () => {
  // The spy records the calls and still runs the real function.
  const vibrate = vi.spyOn(haptics, 'vibrate');
  act(() => toast('a'));
  hapticTrigger(AppHapticType.notification);
  // `sheetTip` has no default feedback of its own, so it shows the fallback.
  hapticTrigger(AppHapticType.sheetTip);
  LocalStorage.setObject('KEY_APP_HAPTIC_FEEDBACK_OPEN', false);
  act(() => toast('b'));
  // Removes the setting again, so that it doesn't outlast the test.
  LocalStorage.removeItem('KEY_APP_HAPTIC_FEEDBACK_OPEN');
  // For the first toast, `notification` and `sheetTip`. The second toast triggers none.
  expect(vibrate.mock.calls).toEqual([['soft'], ['medium'], ['light']]);
});
