import editions from '@/base/theme/editions.json';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';

const names: Record<string, string> = Constants.isDunra
  ? { 'zh-CN': '顿拉', 'zh-TW': '頓拉' }
  : { 'zh-CN': '韦科', 'zh-TW': '韋科' };
const { name: shortName } = editions[Constants.isDunra ? 'dunra' : 'velkor'];

/** Names of the app: `getAppName` is Chinese in Chinese texts, `getAppShortName` always has Latin letters. */
export const BuildConfig = {
  getAppName: (locale: string): string => names[locale] ?? shortName,
  getAppShortName: (): string => shortName,
  /** Host of the web site. */
  getAppEndPoint: (): string => getHostConfig().webHost.replace(/^\w+:\/\//, ''),
};
