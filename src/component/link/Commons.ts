import { DebugService } from '@/base/route/DebugService';
import { navigate } from '@/base/route/navigation';
import { openFromOutside, type OpenPages } from '@/base/route/outside';
import { canOpenUrl, openUrl } from '@/platform/openUrl';
import { ProgressHud, ProgressHUDMaskType } from '../progress/ProgressHud';
import { toast } from '../toast/toast';
import { extractAddress } from './extractAddress';
import { formatterToString } from './formatterToString';
import { extractQRCodeId } from './qrLink';

/** Acts on what a message or a push carries. Only pages that are open to others open, and only links that are safe. */
const openPayload = ({ type, url, page, ...params }: Record<string, unknown>, trusted?: OpenPages) => {
  if (type === 'url' && typeof url === 'string' && url)
    canOpenUrl(url).then(
      (canOpen) => {
        if (canOpen) navigate('link', { url });
      },
      (error: unknown) => toast(formatterToString(error)),
    );
  if (type !== 'page' || typeof page !== 'string') return;
  if (page === 'DebugPage') DebugService.toDebugPage();
  else openFromOutside(page, params, trusted);
};

/** What links, codes and notifications ask of the app. */
export const Commons = {
  /** Opens an address outside the app. */
  openURL: (url: string) => {
    openUrl(url).catch((error: unknown) => toast(formatterToString(error)));
  },

  doModalLoading: (isShown: boolean) => {
    if (isShown) ProgressHud.show(ProgressHUDMaskType.Clear);
    else ProgressHud.dismiss();
  },

  extractQRCodeId,

  openPayload,

  /** The same for one that is written as "type=page&page=AppAbout". */
  formatterStringWithValues: (query: string) => openPayload(Object.fromEntries(new URLSearchParams(query))),

  extractAddress,
};
