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

const startDelay = 3000;
/** The account and live prices need no texts to begin. */
const textPatience = 3000;

/** Browsers fetch the code for it first: on a bad line it begins as soon as that has arrived. */
const startArea = async (start: () => unknown) => {
  try {
    await start();
  } catch (error) {
    if (isCodeMissing(error)) setTimeout(() => void startArea(start), startDelay);
    else Log.e('afterStart', error);
  }
};

/** Pushes open pages of all areas: no card of a single area can start them. */
const startPush = async () => (await import('./startPush')).startPush();

/** Whoever presses the magnifying glass begins to type at once. */
const preloadSearch = async () => {
  await whenIdle();
  await stackPages.get('HomeSearchPage')?.preload();
};

/** Android can draw the whole app anew within a run, as after a change of the letters' size: nothing may begin twice then. */
let haveBegun = false;

/** Begins once the first page has been drawn. */
const startAreas = () => {
  if (haveBegun) return undefined;
  const timer = setTimeout(async () => {
    haveBegun = true;
    await withTimeout(loadTexts('account/startAccount'), textPatience).catch((error: unknown) =>
      Log.w('texts', error),
    );
    for (const start of [...areas.flatMap(({ afterStart = [] }) => afterStart), startPush, preloadSearch])
      void startArea(start);
  }, 0);
  return () => clearTimeout(timer);
};

const reportStart = () => {
  channels.report('main_router_pv');
  setTimeout(() => channels.report('app_start_pv'), startDelay);
};

/** Reports every step from page to page. The router itself can't tell: it is also asked about steps that nobody takes. */
const reportSteps = () =>
  navigationContainerRef.addListener('__unsafe_action__', ({ data: { action } }) =>
    channels.report('navigate', { source: action.source, target: targetOf(action) }),
  );

/** What runs beside all pages, for as long as the app does. */
export const useAppHook = () => {
  const isActive = useAppActive();
  useEffect(startAreas, []);
  useEffect(reportStart, []);
  useEffect(reportSteps, []);
  useEffect(() => {
    if (isActive) channels.report('app_active_pv');
  }, [isActive]);
};
