import { DebugService } from '@/base/route/DebugService';
import { type DeepLinkPages, openDeepLink } from '@/base/route/deepLinks';
import { navigate } from '@/base/route/navigation';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import { canOpenUrl, openUrl } from '@/platform/otherApps/openUrl';
import { extractAddress } from './extractAddress';
import { extractQRCodeId } from './qrLink';
import { readWebLink } from './webLink';

/** Opens a web address of any sender: pages of the exchange in the app, and others in the browser. */
const openWebLink = (url: unknown) => {
  const link = readWebLink(url);
  if (link) openDeepLink('webview', { url: link.href });
};

/** Opens any URL outside of the app, also in other apps than the browser. */
const openTrustedLink = (url: unknown) => {
  if (typeof url !== 'string' || !url) return;
  canOpenUrl(url).then((canOpen) => {
    if (canOpen) navigate('link', { url });
  }, showErrorToast);
};

/**
 * Opens the page or link that a message, code or push describes. Only pages with deep links can be opened. `trusted` is only set
 * for payloads of the exchange: it lists further parameters that they may set, and allows links that open other apps.
 */
const openPayload = ({ type, url, page, ...params }: Record<string, unknown>, trusted?: DeepLinkPages) => {
  if (type === 'url') {
    if (trusted) openTrustedLink(url);
    else openWebLink(url);
    return;
  }
  if (type !== 'page' || typeof page !== 'string') return;
  // Does nothing in builds without the developer page.
  if (page === 'DebugPage') DebugService.toDebugPage();
  else openDeepLink(page, params, trusted);
};

/** Handles links, codes and notifications. */
export const Commons = {
  /** Opens an address outside of the app. */
  openURL: (url: string) => {
    openUrl(url).catch(showErrorToast);
  },

  doModalLoading: (isShown: boolean) => {
    if (isShown) ProgressHud.show(ProgressHUDMaskType.Clear);
    else ProgressHud.dismiss();
  },

  extractQRCodeId,

  openPayload,

  /** Opens a payload such as "type=page&page=AppAbout". */
  formatterStringWithValues: (query: string) => openPayload(Object.fromEntries(new URLSearchParams(query))),

  extractAddress,
};
