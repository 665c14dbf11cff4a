import { useEffect } from 'react';
import { areas } from '@/app/areas';
import { targetOf } from '@/app/router/loginGate';
import { stackPages } from '@/app/router/pages';
import { useAppActive } from '@/base/activity/useAppActive';
import { navigationContainerRef } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { isCodeMissing } from '@/network/isCodeMissing';
import { Log } from '@/network/log/Log';
import { channels } from '@/network/report/channels';
import { withTimeout } from '@/network/withTimeout';
import { whenIdle } from '@/platform/page/idleCallback';

/** Milliseconds until the start is reported. */
const reportDelay = 3000;
/** Milliseconds until a task whose code couldn't be loaded is tried again. */
const retryDelay = 3000;
/** Milliseconds to wait for texts, and then for the account. After that, the tasks start without them. */
const waitLimit = 3000;

/** Runs a background task. If its code can't be loaded, retries later. */
const runTask = async (start: () => unknown) => {
  try {
    await start();
  } catch (error) {
    if (isCodeMissing(error)) setTimeout(() => void runTask(start), retryDelay);
    else Log.e('afterStart', error);
  }
};

const startAccount = async () => (await import('@/account/startAccount')).startAccount();

/** Not part of an area, as push messages open pages of all areas. */
const startPush = async () => (await import('./startPush')).startPush();

/** Users type immediately after opening the search. */
const preloadSearch = async () => {
  await whenIdle();
  await stackPages.get('HomeSearchPage')?.preload();
};

/**
 * Android may mount the whole app again within a run, for example after a change of the font size. Tasks must not start twice.
 */
let hasStarted = false;

/** Starts the background tasks of all areas after the first page has rendered. */
const startAreas = () => {
  if (hasStarted) return undefined;
  const timer = setTimeout(async () => {
    hasStarted = true;
    // Texts that `startAccount` may show later. Other tasks load the texts that they need, such as `resumeFollowUps`.
    await withTimeout(loadTexts('account/startAccount'), waitLimit).catch((error: unknown) =>
      Log.w('texts', error),
    );
    // The content of the first page depends on the account. Everything else waits until it is visible.
    await withTimeout(runTask(startAccount), waitLimit).catch(() => undefined);
    await whenIdle();
    for (const start of [...areas.flatMap(({ afterStart = [] }) => afterStart), startPush, preloadSearch])
      void runTask(start);
  }, 0);
  return () => clearTimeout(timer);
};

const reportStart = () => {
  channels.report('main_router_pv');
  setTimeout(() => channels.report('app_start_pv'), reportDelay);
};

/** Reports each navigation action, including those that change nothing. */
const reportSteps = () =>
  navigationContainerRef.addListener('__unsafe_action__', ({ data: { action } }) =>
    channels.report('navigate', { source: action.source, target: targetOf(action) }),
  );

/** Runs tasks that don't belong to a page. */
export const useAppHook = () => {
  const isActive = useAppActive();
  useEffect(startAreas, []);
  useEffect(reportStart, []);
  useEffect(reportSteps, []);
  useEffect(() => {
    if (isActive) channels.report('app_active_pv');
  }, [isActive]);
};
