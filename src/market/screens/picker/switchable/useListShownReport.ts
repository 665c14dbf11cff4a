/*
 * Sends an analytics event when a list becomes visible, and again when a visible list turns into
 * another one. Places for which listShownEvent yields nothing are not reported.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useSafeRoute } from '@/base/route/routeHooks';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { type ListPlace, listShownEvent } from './listShownEvent';

/** Tells the reports of a list each time it comes into sight. */
export const useListShownReport = (isShown: boolean, place?: ListPlace) => {
  const vip = useAccountInfo().membership?.vipLevel;
  const route = useSafeRoute()?.name;
  const list = place?.page ?? place?.tag;
  // As an effect event, this reads the current place, VIP level and route without being triggered
  // by them. Otherwise a VIP level that loads late would count as a second showing.
  const report = useEffectEvent((_list?: string) => {
    const event = place && listShownEvent(place);
    if (!event) return;
    const { name, position } = event;
    const details = position ? { position, vip, route, from: '' } : undefined;
    DataReportTool.reportEvent(name, [DATA_REPORT_CHANNEL.enumFirebase], details);
  });
  // The effect depends on the page or tag as a string, so a new but equal place object on each
  // render sends nothing.
  useEffect(() => {
    if (isShown) report(list);
  }, [isShown, list]);
};
