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
  await new Promise((resolve) => setTimeout(resolve));
  expect(allowScreenCaptureAsync).not.toHaveBeenCalled();
  turn('visible');
  await vi.waitFor(() => expect(allowScreenCaptureAsync).toHaveBeenCalledOnce());
});

test('a window that is not ready is asked again, and each secret holds the screen for itself', async () => {
  vi.mocked(preventScreenCaptureAsync).mockRejectedValueOnce(new Error('No window'));
  const ends = [hideScreen(), hideScreen()];
  await vi.waitFor(() => expect(preventScreenCaptureAsync).toHaveBeenCalledTimes(3));
  const [[failed], [first], [second]] = vi.mocked(preventScreenCaptureAsync).mock.calls as [
    [string],
    [string],
    [string],
  ];
  expect(first).toBe(failed);
  expect(second).not.toBe(first);
  for (const end of ends) end();
  await vi.waitFor(() => expect(vi.mocked(allowScreenCaptureAsync).mock.calls).toEqual([[first], [second]]));
});
