import { openDeepLink } from '@/base/route/deepLinks';
import { navigate } from '@/base/route/navigation';
import { readWebLink } from '@/component/link/webLink';
import { showErrorToast } from '@/component/toast/toast';
import { isOwnHost } from '@/network/host/ownHost';
import { openUrl } from '@/platform/otherApps/openUrl';
import type { Activity } from './readAttachments';

/** Whether a link written by a user leads to the exchange's own site. */
export const isOwnSiteLink = (url: string): boolean => isOwnHost(readWebLink(url)?.host ?? '');

/** Real host of a link written by a user. Undefined if it is not a web link. */
export const linkHost = (url: string): string | undefined => readWebLink(url)?.host.replace(/^www\./, '');

/** Opens a link written by a user: own pages in the app, others in the browser, which shows their address. */
export const urlClick = (url: string) => {
  const link = readWebLink(url);
  if (!link) return;
  if (isOwnHost(link.host)) navigate('webview', { url: link.href });
  else openUrl(link.href).catch(showErrorToast);
};

/** Opens the target of a picture in a post. Pages of the app are restricted like those of deep links. */
export const openActivity = ({ openType, value }: Activity) => {
  // `from`: only for pages that report where users came from.
  if (openType === 'app') openDeepLink(value, { from: 'fromKOLshare' });
  if (openType === 'webview' || openType === 'outsideLink') urlClick(value);
};
