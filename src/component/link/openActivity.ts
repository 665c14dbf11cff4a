import { openDeepLink } from '@/base/route/outside';
import { DataReportTool } from '@/network/report/DataReportTool';

interface Opened {
  /** A web address, or a page of the app: "CoinMarket?base=BTC". */
  url: string;
  activityId?: number | string;
  /** Where the activity was offered. */
  placement?: string;
}

/** Follows an offer of the servers, which can open no more of the app than any link from outside. */
export const openActivity = ({ url, activityId, placement }: Opened) => {
  DataReportTool.report('coin_activity_click', { activity_id: activityId, placement });
  if (/^https?:/i.test(url)) {
    openDeepLink('webview', { url });
    return;
  }
  const [page = '', query] = url.split('?');
  openDeepLink(page, Object.fromEntries(new URLSearchParams(query)));
};
