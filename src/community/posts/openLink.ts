import { navigate } from '@/base/route/navigation';
import { openDeepLink } from '@/base/route/outside';
import { readWebLink } from '@/component/link/webLink';
import { showErrorToast } from '@/component/toast/toast';
import { isOwnHost } from '@/network/host/ownHost';
import { openUrl } from '@/platform/otherApps/openUrl';
import type { Activity } from './readAttachments';

/** Whether a link of somebody else leads to our own site. */
export const isOurs = (url: string): boolean => isOwnHost(readWebLink(url)?.host ?? '');

/** Where a link of somebody else truly leads; nothing where that is no web page. */
export const linkHost = (url: string): string | undefined => readWebLink(url)?.host.replace(/^www\./, '');

/** Opens a link of somebody else: our own pages inside the app, all others outside, where their address can be seen. */
export const urlClick = (url: string) => {
  const link = readWebLink(url);
  if (!link) return;
  if (isOwnHost(link.host)) navigate('webview', { url: link.href });
  else openUrl(link.href).catch(showErrorToast);
};

/** Follows the picture of somebody else. In the app, it opens no more than any link from outside does. */
export const openActivity = ({ openType, value }: Activity) => {
  if (openType === 'app') openDeepLink(value, { from: 'fromKOLshare' });
  if (openType === 'webview' || openType === 'outsideLink') urlClick(value);
};
