import { cleanup, configure, getConfig } from '@testing-library/react';
import type { DetachedWindowAPI } from 'happy-dom';
import { afterEach, beforeAll } from 'vitest';
import { registerSheets } from '@/bot/change/sheetTable';
import { loadTexts } from './loadTexts';

declare global {
  interface Window {
    happyDOM: DetachedWindowAPI;
  }
}

// There is no server behind this page: reports that the app sends to its own origin fail here. Other requests are sent.
window.happyDOM.settings.fetch.interceptor = {
  beforeAsyncRequest: async ({ request, window: { Response, location } }) =>
    new URL(request.url).origin === location.origin ? new Response(null, { status: 503 }) : undefined,
};

// In tests, `react-native-worklets` replaces `requestAnimationFrame` when it is first loaded. As its version returns timers, fake
// timers would refuse to cancel them as frames.
const { requestAnimationFrame } = globalThis;
await import('react-native-worklets');
globalThis.requestAnimationFrame = requestAnimationFrame;

// Raises the default timeout for busy machines.
configure({ asyncUtilTimeout: 30_000 });

// Creates error messages, which contain the whole page, only when they are read: `waitFor` fails many times before it succeeds.
const { getElementError } = getConfig();
const lazyError: typeof getElementError = (message, container) => {
  const error = new Error();
  error.name = 'TestingLibraryElementError';
  Error.captureStackTrace(error, lazyError);
  const get = () => getElementError(message, container).message;
  return Object.defineProperty(error, 'message', { configurable: true, get });
};
configure({ getElementError: lazyError });

// Done by `startApp` in the app.
registerSheets(() => import('@/bot/sheets'));

// Test files of one worker share the storage.
beforeAll(() => localStorage.clear());
beforeAll(loadTexts);
afterEach(cleanup);
