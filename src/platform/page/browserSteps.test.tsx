import { expect, onTestFinished, test, vi } from 'vitest';
import { onBrowserNavigation } from './browserSteps';

test('if the app leaves a page in response to the back button, the browser goes back only once', async () => {
  // Stands for the browser's history: the user leaves its third entry for the second.
  const navigation = Object.assign(new EventTarget(), { currentEntry: { index: 2, key: 'current' } });
  vi.stubGlobal('navigation', navigation);
  const go = vi.fn();
  vi.spyOn(History.prototype, 'go').mockImplementation(go);
  const stop = onBrowserNavigation(({ isBack }) => {
    history.go(-1);
    // `true` prevents the browser's step.
    return isBack;
  });
  onTestFinished(() => {
    stop();
    vi.unstubAllGlobals();
  });
  const event = Object.assign(new Event('navigate', { cancelable: true }), {
    navigationType: 'traverse',
    userInitiated: true,
    destination: { index: 1, key: 'previous' },
  });
  navigation.dispatchEvent(event);
  // The app's own step waits until the browser's step has been prevented.
  expect([event.defaultPrevented, go.mock.calls]).toEqual([true, []]);
  await vi.waitFor(() => expect(go).toHaveBeenCalledExactlyOnceWith(-1));
});
