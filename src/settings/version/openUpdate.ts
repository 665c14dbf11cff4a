import { Constants } from '@/platform/build/constants';
import { openUrl } from '@/platform/otherApps/openUrl';
import { type AppVersion, isNewer } from './versionFile';

/** Updates come from a store or over HTTPS only. Debug builds also allow HTTP, for a local server. */
const allowedSources = Constants.debug ? /^(https?|itms-apps|market):/i : /^(https|itms-apps|market):/i;

/** Whether there is a newer version with an allowed address. */
export const canUpdate = (version: AppVersion | undefined): version is AppVersion & { url: string } =>
  isNewer(version) && allowedSources.test(version?.url ?? '');

export const openUpdate = async ({ url = '' }: AppVersion) => {
  if (allowedSources.test(url)) await openUrl(url);
};
