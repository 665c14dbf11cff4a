import { useEffect, useRef } from 'react';
import { DataReportTool } from '@/base/report/DataReportTool';

/**
 * Reports the loading time of one of our own pages, or that the user has left before it was loaded. Only the path is sent, as the
 * rest of an address can contain tokens. Returns a function to call when the page has loaded.
 */
export const useLoadReport = (url: string, isOwn = false) => {
  const reportOnce = useRef<(end: 'loaded' | 'left') => void>(undefined);
  useEffect(() => {
    const start = Date.now();
    reportOnce.current = (end) => {
      reportOnce.current = undefined;
      if (!isOwn || !URL.canParse(url)) return;
      const hasLeft = end === 'left';
      // Pages are never loaded in advance, so `preview` is false.
      DataReportTool.reportWebViewContentInfo(new URL(url).pathname, start, Date.now(), false, hasLeft);
    };
    return () => reportOnce.current?.('left');
  }, [url, isOwn]);
  return () => reportOnce.current?.('loaded');
};
