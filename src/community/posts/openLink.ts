import { isOwnHost } from '@/component/link/qrLink';
import { showErrorToast } from '@/component/toast/toast';
import { asciiHost } from '@/component/web/asciiHost';
import { navigate } from '@/base/route/navigation';
import { openFromOutside } from '@/base/route/outside';
import { openUrl } from '@/platform/openUrl';
import type { Activity } from './attachments';

const webHostOf = (url: string): string | undefined => {
  if (!URL.canParse(url)) return undefined;
  const { protocol, host } = new URL(url);
  return /^https?:$/.test(protocol) ? asciiHost(host) : undefined;
};

/** Whether a link of somebody else leads to our own site. */
export const isOurs = (url: string): boolean => isOwnHost(webHostOf(url) ?? '');

/** Where a link of somebody else truly leads; nothing where that is no web page. */
export const linkHost = (url: string): string | undefined => webHostOf(url)?.replace(/^www\./, '');

/** Opens a link of somebody else: our own pages inside the app, all others outside, where their address can be seen. */
export const urlClick = (url: string) => {
  if (!webHostOf(url)) return;
  if (isOurs(url)) navigate('webview', { url });
  else openUrl(url).catch(showErrorToast);
};

/** Follows the picture of somebody else. In the app, it opens no more than any link from outside does. */
export const openActivity = ({ openType, value }: Activity) => {
  if (openType === 'app') openFromOutside(value, { from: 'fromKOLshare' });
  if (openType === 'webview' || openType === 'outsideLink') urlClick(value);
};
