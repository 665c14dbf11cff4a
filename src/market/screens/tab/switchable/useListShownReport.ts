import { useEffect, useEffectEvent } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useSafeRoute } from '@/base/route/routeHooks';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { type ListLocation, listShownEvent } from './listShownEvent';

/** Reports an analytics event each time a list becomes visible. */
export const useListShownReport = (isVisible: boolean, location?: ListLocation) => {
  const vip = useAccountInfo().membership?.vipLevel;
  const route = useSafeRoute()?.name;
  const list = location?.page ?? location?.tag;
  const report = useEffectEvent((_list?: string) => {
    const event = location && listShownEvent(location);
    if (!event) return;
    const { name, position } = event;
    // The event has a field `from`, which is always empty.
    const details = position ? { position, vip, route, from: '' } : undefined;
    DataReportTool.reportEvent(name, [DATA_REPORT_CHANNEL.enumFirebase], details);
  });
  // `list` is only a parameter so that a change of the list is reported, too.
  useEffect(() => {
    if (isVisible) report(list);
  }, [isVisible, list]);
};
