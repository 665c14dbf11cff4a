import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { expect, test, vi } from 'vitest';
import { hideScreen } from './privateScreen.ts';

vi.mock('expo-screen-capture', () => ({
  preventScreenCaptureAsync: vi.fn(async () => {}),
  allowScreenCaptureAsync: vi.fn(async () => {}),
}));

test('a screen that was hidden when the app was left is shown to the phone only once the app is back', async () => {
  const shown = vi.spyOn(document, 'visibilityState', 'get');
  const turn = (state: DocumentVisibilityState) => {
    shown.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const show = hideScreen();
  expect(preventScreenCaptureAsync).toHaveBeenCalledOnce();
  turn('hidden');
  show();
  await new Promise((resolve) => setTimeout(resolve));
  expect(allowScreenCaptureAsync).not.toHaveBeenCalled();
  turn('visible');
  await vi.waitFor(() => expect(allowScreenCaptureAsync).toHaveBeenCalledOnce());
});
