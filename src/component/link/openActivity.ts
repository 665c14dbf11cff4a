import { navigate } from '@/base/route/navigation';
import { DataReportTool } from '@/network/report/DataReportTool';

interface Opened {
  url: string;
  title: string;
  activityId?: number | string;
  /** Where the activity was offered. */
  placement?: string;
}

export const openActivity = ({ url, title, activityId, placement }: Opened) => {
  DataReportTool.report('coin_activity_click', { activity_id: activityId, placement });
  navigate('webview', { url, title });
};
