import { useEffect } from 'react';
import type { PerfReportKey } from '@/base/report/PerfReportKey';
import { PerfReportTool } from '@/network/report/PerfReportTool';

/** Reports how long a part of a page was loading. */
export const useLoadingTrace = (key: PerfReportKey, isLoading: boolean) =>
  useEffect(() => {
    if (!isLoading) return undefined;
    PerfReportTool.startTrace(key);
    return () => PerfReportTool.stopTrace(key);
  }, [key, isLoading]);
