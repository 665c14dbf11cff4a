import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { beforeEach, expect, test, vi } from 'vitest';
// The version for phones: without the extension, tests would load the one for browsers.
import { preventScreenCapture } from './privateScreen.ts';

vi.mock('expo-screen-capture', () => ({
  preventScreenCaptureAsync: vi.fn(async () => {}),
  allowScreenCaptureAsync: vi.fn(async () => {}),
}));

beforeEach(() => void vi.clearAllMocks());

test('ends the protection of the screen only after the app has returned to the foreground', async () => {
  // In tests, the app counts as being in the background while the document is hidden.
  const visibilityState = vi.spyOn(document, 'visibilityState', 'get');
  const setVisibility = (state: DocumentVisibilityState) => {
    visibilityState.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const endProtection = preventScreenCapture();
  await vi.waitFor(() => expect(preventScreenCaptureAsync).toHaveBeenCalledOnce());
  setVisibility('hidden');
  endProtection();
  await new Promise((resolve) => setTimeout(resolve));
  expect(allowScreenCaptureAsync).not.toHaveBeenCalled();
  setVisibility('visible');
  await vi.waitFor(() => expect(allowScreenCaptureAsync).toHaveBeenCalledOnce());
});

test("retries if the window isn't ready, and protects the screen separately for each caller", async () => {
  vi.mocked(preventScreenCaptureAsync).mockRejectedValueOnce(new Error('No window'));
  const endFunctions = [preventScreenCapture(), preventScreenCapture()];
  await vi.waitFor(() => expect(preventScreenCaptureAsync).toHaveBeenCalledTimes(3));
  // Each caller has its own key. The second one waits until the retry of the first has succeeded.
  const [[failed], [first], [second]] = vi.mocked(preventScreenCaptureAsync).mock.calls as [
    [string],
    [string],
    [string],
  ];
  expect(first).toBe(failed);
  expect(second).not.toBe(first);
  for (const end of endFunctions) end();
  await vi.waitFor(() => expect(vi.mocked(allowScreenCaptureAsync).mock.calls).toEqual([[first], [second]]));
});
