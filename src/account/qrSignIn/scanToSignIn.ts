import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { extractQRCodeId, QRCodeResult } from '@/component/link/qrLink';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { toast } from '@/component/toast/toast';
import { verifyQrCode } from './requests';

/** Purpose of the scanner page. For `withdraw`, it only accepts addresses. */
export const QRScannerType = { login: 'login', withdraw: 'withdraw' } as const;
export type QRScannerType = (typeof QRScannerType)[keyof typeof QRScannerType];

interface QRScannerParams {
  title: string;
  from: QRScannerType;
  /** Keep the part before the colon, as some on-chain addresses contain one. */
  remainColon?: boolean;
  onResult: (text: string) => void;
}

declare module '@/base/route/params' {
  interface RouteParams {
    RQScanner: QRScannerParams;
  }
}

const showError = (error: unknown) => toast(AccountManager.parseQRLoginError($st, error));

/** Error codes of the service, for links that `extractQRCodeId` rejects without a request. */
const localErrorCodes: Record<string, number> = {
  [QRCodeResult.invalid]: -100620,
  [QRCodeResult.expired]: -100621,
};

/** Opens a sheet in which the user confirms to sign in the device that shows the scanned code. */
export const signInOtherDevice = (link: string) => {
  const id = extractQRCodeId(link);
  // A page of the exchange, which `extractQRCodeId` has already opened.
  if (id === 'toWebView') return;
  const errorCode = localErrorCodes[id];
  if (errorCode !== undefined) {
    showError({ code: errorCode, message: '' });
    return;
  }
  ProgressHud.show();
  verifyQrCode({ qrcode_id: id })
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({
      next: (device) =>
        appSheet.push({
          content: lazySheet(() => import('@/account/views/qrSignIn/QRScanSheetView'), { id, device }),
        }),
      error: showError,
    });
};

/** Opens the scanner to sign in another device. `openLink` opens other scanned links, and returns false if it can't. */
export const scanToSignIn = (openLink: (link: string) => boolean) =>
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.login,
    onResult: (link) => {
      if (!openLink(link)) signInOtherDevice(link);
    },
  });
