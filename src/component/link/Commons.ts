import { DebugService } from '@/base/route/DebugService';
import { navigate, navigateTo } from '@/base/route/navigation';
import { canOpenUrl, openUrl } from '@/platform/openUrl';
import { ProgressHud, ProgressHUDMaskType } from '../progress/ProgressHud';
import { toast } from '../toast/toast';
import { formatterToString } from './formatterToString';
import { extractQRCodeId } from './qrLink';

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

  /** Acts on a payload like "type=page&page=AppAbout". Only pages of the app open, and only links that are safe. */
  formatterStringWithValues: (query: string) => {
    const { type, url, page } = Object.fromEntries(new URLSearchParams(query));
    if (type === 'url' && url)
      canOpenUrl(url).then(
        (canOpen) => {
          if (canOpen) navigate('link', { url });
        },
        (error: unknown) => toast(formatterToString(error)),
      );
    if (type !== 'page' || !page) return;
    if (page === 'DebugPage') DebugService.toDebugPage();
    else navigateTo(page);
  },

  /** The payment address in a scanned text: "bitcoin:ADDRESS?amount=1". Some coins' addresses hold a colon themselves. */
  extractAddress: (text: string, remainColon = false): string => {
    const [address = ''] = text.trim().split(/[?@]/, 1);
    return remainColon ? address : (address.split(':').at(-1) ?? '').replace(/^\/\//, '');
  },
};
