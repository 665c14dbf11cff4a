import { DataReportTool } from '@/base/report/DataReportTool';
import { openDeepLink } from '@/base/route/deepLinks';

interface Activity {
  /** A web address, or a page of the app such as "CoinMarket?base=BTC". */
  url: string;
  activityId?: number | string;
  /** Where the activity was shown. */
  placement?: string;
}

/** Opens an offer of the servers, with the same restrictions as deep links. */
export const openActivity = ({ url, activityId, placement }: Activity) => {
  DataReportTool.report('coin_activity_click', { activity_id: activityId, placement });
  if (/^https?:/i.test(url)) {
    openDeepLink('webview', { url });
    return;
  }
  const [page = '', ...query] = url.split('?');
  // An address within the query can contain another "?".
  openDeepLink(page, Object.fromEntries(new URLSearchParams(query.join('?'))));
};
