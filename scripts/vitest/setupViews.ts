import { cleanup, configure, getConfig } from '@testing-library/react';
import type { DetachedWindowAPI } from 'happy-dom';
import { afterEach, beforeAll } from 'vitest';
import { lendSheets } from '@/bot/change/sheetTable';
import { loadTexts } from './loadTexts';

declare global {
  interface Window {
    happyDOM: DetachedWindowAPI;
  }
}

// No server has brought this page: what the app reports to it ends here.
window.happyDOM.settings.fetch.interceptor = {
  beforeAsyncRequest: async ({ request, window: { Response, location } }) =>
    new URL(request.url).origin === location.origin ? new Response(null, { status: 503 }) : undefined,
};

// On a busy machine, what a person would wait for takes its time.
configure({ asyncUtilTimeout: 30_000 });

// A test that waits fails many times before it finds: only an error that is read writes out the page.
const { getElementError } = getConfig();
const lazyError: typeof getElementError = (message, container) => {
  const error = new Error();
  error.name = 'TestingLibraryElementError';
  Error.captureStackTrace(error, lazyError);
  const get = () => getElementError(message, container).message;
  return Object.defineProperty(error, 'message', { configurable: true, get });
};
configure({ getElementError: lazyError });

// As the start of the app does.
lendSheets(() => import('@/bot/sheets'));

// Files of one worker share a browser's storage: what one has stored is none of the next one's business.
beforeAll(() => localStorage.clear());
beforeAll(loadTexts);
afterEach(cleanup);
