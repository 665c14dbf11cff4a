import { useEffect, useEffectEvent } from 'react';
import { named } from '@/network/named';
import { Report } from '@/network/report/Report';
import { Constants } from '@/platform/build/constants';

/** The places whose opening is timed. */
export const NavigationRecordScene = named('TAB_BOT', 'LEAD_BOT');

let startTime = 0;

/** A tap opens a page that tells how long that takes. */
export const startTiming = () => {
  startTime = Date.now();
};

/** Milliseconds within which a timed tap opens its page. */
const atOnce = 100;
/** A tap on a tab that was open already has opened nothing: it doesn't count for the page that opens now. */
export const forgetEarlierTap = () => {
  if (Date.now() - startTime > atOnce) startTime = 0;
};

interface Options {
  /** The page that is timed. */
  me: string;
  /** The page reports by itself, when it is really there. */
  disableDefaultReport?: boolean;
}

/** Reports how long a page took from the tap to its first drawing, or to the moment that the page names. */
export const useFitNgvPerf = ({ me, disableDefaultReport = false }: Options) => {
  const mannualReport = (fields: (end: number, start: number) => Record<string, unknown>) => {
    if (!startTime) return;
    const params = Object.entries(fields(Date.now(), startTime)).map(([name, value]) => ({ name, value }));
    startTime = 0;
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
    // A tap on what is open already opens nothing, and must not count for the next page.
    return () => {
      startTime = 0;
    };
  }, [disableDefaultReport]);
  return { mannualReport };
};
