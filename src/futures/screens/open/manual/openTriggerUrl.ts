import { navigate } from '@/base/route/navigation';
import { getHostConfig } from '@/network/host/HostConfigManager';

const inChinese = '/blog/zh-cn/how-to-stop-loss-with-a-trigger-order/';
const articles: Partial<Record<string, string>> = {
  en: '/blog/how-to-stop-loss-with-a-trigger-order/',
  'zh-TW': '/blog/zh/how-to-stop-loss-with-a-trigger-order/',
};

/** Opens the article about trigger orders. Languages without an article get the simplified Chinese one, not the English one. */
export const openTriggerUrl = (locale: string) =>
  navigate('link', { url: `${getHostConfig().webHost}${articles[locale] ?? inChinese}` });
