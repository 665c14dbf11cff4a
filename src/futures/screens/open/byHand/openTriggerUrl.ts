import { navigate } from '@/base/route/navigation';
import { getHostConfig } from '@/network/host/HostConfigManager';

const inChinese = '/blog/zh-cn/how-to-stop-loss-with-a-trigger-order/';
const articles: Partial<Record<string, string>> = {
  en: '/blog/how-to-stop-loss-with-a-trigger-order/',
  'zh-TW': '/blog/zh/how-to-stop-loss-with-a-trigger-order/',
};

/** Opens the article that explains trigger orders. Other languages than these have none of their own. */
export const openTriggerUrl = (locale: string) =>
  navigate('link', { url: `${getHostConfig().webHost}${articles[locale] ?? inChinese}` });
