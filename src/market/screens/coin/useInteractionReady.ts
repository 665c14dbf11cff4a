import { useEffect } from 'react';
import { DataReportTool } from '@/base/report/DataReportTool';
import { idleCallback } from '@/platform/page/idleCallback';

/** Milliseconds. */
const waitLimit = 1000;

/** Reports if a page is still busy one second after it was opened. */
export const useInteractionReady = () =>
  useEffect(() => {
    let isReady = false;
    const cancel = idleCallback(() => {
      isReady = true;
    });
    const timer = setTimeout(() => {
      if (!isReady) DataReportTool.report('app_interaction_timeout');
    }, waitLimit);
    return () => {
      cancel();
      clearTimeout(timer);
    };
  }, []);
