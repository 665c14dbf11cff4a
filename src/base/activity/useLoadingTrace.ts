import { useEffect } from 'react';
import { type PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';

/** Tells how long a part of a page has kept its user waiting. */
export const useLoadingTrace = (key: PerfReportKey, isLoading: boolean) =>
  useEffect(() => {
    if (!isLoading) return undefined;
    PerfReportTool.startTrace(key);
    return () => PerfReportTool.stopTrace(key);
  }, [key, isLoading]);
