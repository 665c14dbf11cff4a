import { useEffect, useEffectEvent } from 'react';
import { Report } from '@/network/report/Report';
import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';

/** Names of measured pages that differ from those of their routes. */
export const NavigationRecordScene = stringEnum('TAB_BOT', 'LEAD_BOT');

/** Time of the tap that opens the next measured page. 0 if there is none. */
let startTime = 0;
const stopTiming = () => {
  startTime = 0;
};

/** Call this when a tap opens a page that reports its duration. */
export const startTiming = () => {
  startTime = Date.now();
};

/** Maximum milliseconds between a measured tap and the opening of its page. */
const maxDelay = 100;
/** Called before each navigation. Ignores an earlier tap that opened no page, such as one on the current tab. */
export const discardEarlierTap = () => {
  if (Date.now() - startTime > maxDelay) stopTiming();
};

interface Options {
  /** Name of the measured page. */
  me: string;
  /** The page calls `mannualReport` itself when its content is visible. */
  disableDefaultReport?: boolean;
}

/**
 * Reports how long a page took to open: from the tap to its first render, or until it calls `mannualReport`. "NgvPerf" stands for
 * navigation performance.
 */
export const useFitNgvPerf = ({ me, disableDefaultReport = false }: Options) => {
  const mannualReport = (fields: (end: number, start: number) => Record<string, unknown>) => {
    if (!startTime) return;
    const params = Object.entries(fields(Date.now(), startTime)).map(([name, value]) => ({ name, value }));
    stopTiming();
    Report.customReport({ op: 'Navigation', type: me, params });
  };
  const reportShown = useEffectEvent(() =>
    mannualReport((end, start) => ({
      duration: end - start,
      os: Constants.os,
      appVersion: Constants.version,
    })),
  );
  useEffect(() => {
    if (!disableDefaultReport) reportShown();
    // When this page closes, forgets the last tap on it. Otherwise, the tap would count for a page that the browser's back button
    // opens, as that doesn't call `discardEarlierTap`. The drawback: a page that replaces this one isn't measured.
    return stopTiming;
  }, [disableDefaultReport]);
  return { mannualReport };
};
