/*
 * Tests `hideScreen` with a mocked capture module, and leaves or reopens the app by faking the
 * document's visibility. The count of holders belongs to the module and outlasts a test, so each
 * test must end every hold it takes.
 */
import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { beforeEach, expect, test, vi } from 'vitest';
import { hideScreen } from './privateScreen.ts';

vi.mock('expo-screen-capture', () => ({
  preventScreenCaptureAsync: vi.fn(async () => {}),
  allowScreenCaptureAsync: vi.fn(async () => {}),
}));

beforeEach(() => void vi.clearAllMocks());

test('a screen that was hidden when the app was left is shown to the phone only once the app is back', async () => {
  const shown = vi.spyOn(document, 'visibilityState', 'get');
  const turn = (state: DocumentVisibilityState) => {
    shown.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const show = hideScreen();
  await vi.waitFor(() => expect(preventScreenCaptureAsync).toHaveBeenCalledOnce());
  turn('hidden');
  show();
  // Queued changes run as promise callbacks, which finish before this timer, so a call made too
  // early would show.
  await new Promise((resolve) => setTimeout(resolve));
  expect(allowScreenCaptureAsync).not.toHaveBeenCalled();
  turn('visible');
  await vi.waitFor(() => expect(allowScreenCaptureAsync).toHaveBeenCalledOnce());
});

test('two secrets at a time hide the screen once, and it is shown after the last, also where the phone refuses', async () => {
  // The queue swallows this error, so the later call that shows the screen still runs.
  vi.mocked(preventScreenCaptureAsync).mockRejectedValueOnce(new Error('No window'));
  const ends = [hideScreen(), hideScreen()];
  ends[0]?.();
  await new Promise((resolve) => setTimeout(resolve));
  expect(preventScreenCaptureAsync).toHaveBeenCalledOnce();
  expect(allowScreenCaptureAsync).not.toHaveBeenCalled();
  ends[1]?.();
  await vi.waitFor(() => expect(allowScreenCaptureAsync).toHaveBeenCalledOnce());
});
