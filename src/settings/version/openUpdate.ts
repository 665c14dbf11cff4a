import { Constants } from '@/platform/constants';
import { openUrl } from '@/platform/openUrl';
import type { AppVersion } from './versionFile';

/** An update comes from a store or over a safe line, or not at all. */
const sources = Constants.debug ? /^(https?|itms-apps|market):/i : /^(https|itms-apps|market):/i;

/** Whether there is a way to the update: without one it is not offered. */
export const canUpdate = ({ url }: AppVersion): boolean => typeof url === 'string' && sources.test(url);

export const openUpdate = async ({ url = '' }: AppVersion) => openUrl(url);
