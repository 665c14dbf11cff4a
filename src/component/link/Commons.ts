import { DebugService } from '@/base/route/DebugService';
import { navigate } from '@/base/route/navigation';
import { openDeepLink, type OpenPages } from '@/base/route/outside';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import { canOpenUrl, openUrl } from '@/platform/otherApps/openUrl';
import { extractAddress } from './extractAddress';
import { extractQRCodeId } from './qrLink';
import { readWebLink } from './webLink';

/**
 * Acts on what a message or a push carries. It opens only pages that others may open, and asks before it follows a link.
 * `trusted` is for callers who know that the exchange has sent it: what the exchange may tell pages beyond that. Its links open
 * at once.
 */
const openPayload = ({ type, url, page, ...params }: Record<string, unknown>, trusted?: OpenPages) => {
  const link = type === 'url' ? readWebLink(url) : undefined;
  if (link && !trusted) openDeepLink('webview', { url: link.href });
  if (trusted && type === 'url' && typeof url === 'string' && url)
    canOpenUrl(url).then((canOpen) => {
      if (canOpen) navigate('link', { url });
    }, showErrorToast);
  if (type !== 'page' || typeof page !== 'string') return;
  if (page === 'DebugPage') DebugService.toDebugPage();
  else openDeepLink(page, params, trusted);
};

/** What links, codes and notifications ask of the app. */
export const Commons = {
  /** Opens an address outside the app. */
  openURL: (url: string) => {
    openUrl(url).catch(showErrorToast);
  },

  doModalLoading: (isShown: boolean) => {
    if (isShown) ProgressHud.show(ProgressHUDMaskType.Clear);
    else ProgressHud.dismiss();
  },

  extractQRCodeId,

  openPayload,

  /** `openPayload` for what is written as "type=page&page=AppAbout". */
  formatterStringWithValues: (query: string) => openPayload(Object.fromEntries(new URLSearchParams(query))),

  extractAddress,
};
