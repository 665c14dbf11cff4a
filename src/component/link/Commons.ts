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
 * Opens the page or link that a QR code or a push message contains. Only pages with deep links can be opened. Pass `exchangeParams`
 * only if the exchange has certainly sent the message: it lists parameters of pages that only the exchange may set. Links in such a
 * message can also open other apps.
 */
const openPayload = (
  { type, url, page, ...params }: Record<string, unknown>,
  exchangeParams?: DeepLinkPages,
) => {
  if (type === 'url') {
    const isFromExchange = Boolean(exchangeParams);
    if (isFromExchange) openTrustedLink(url);
    else openWebLink(url);
    return;
  }
  if (type !== 'page' || typeof page !== 'string') return;
  // Does nothing in builds without the developer page.
  if (page === 'DebugPage') DebugService.toDebugPage();
  else openDeepLink(page, params, exchangeParams);
};

/** Opens what links, QR codes and push messages contain. */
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
