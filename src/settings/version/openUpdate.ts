import { Constants } from '@/platform/build/constants';
import { openUrl } from '@/platform/otherApps/openUrl';
import { type AppVersion, isNewer } from './versionFile';

/** An update comes from a store or over a safe line, or not at all; developers may serve one themselves. */
const sources = Constants.debug ? /^(https?|itms-apps|market):/i : /^(https|itms-apps|market):/i;

/** Whether there is a newer version, and a way to it. */
export const canUpdate = (version: AppVersion | undefined): version is AppVersion & { url: string } =>
  isNewer(version) && sources.test(version?.url ?? '');

export const openUpdate = async ({ url = '' }: AppVersion) => {
  if (sources.test(url)) await openUrl(url);
};
