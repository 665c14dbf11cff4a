import { useEffect } from 'react';
import { DataReportTool } from '@/network/report/DataReportTool';
import { idleCallback } from '@/platform/page/idleCallback';

/** A page that still works on its opening after so long feels stuck. */
const waitLimit = 1000;

/** Reports when a page takes long to come to rest after it was opened. */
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
