import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { extractQRCodeId as openPageOrReadCode, QRCodeResult } from '@/component/link/qrLink';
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

/** For codes that the app rejects itself: the service's error codes, so that the user sees the same texts. */
const errorCodes = { [QRCodeResult.invalid]: -100620, [QRCodeResult.expired]: -100621 };

/** Opens a sheet in which the user confirms to sign in the device that shows the scanned code. */
export const signInOtherDevice = (link: string) => {
  const result = openPageOrReadCode(link);
  // The link led to a page of the exchange, which is open now.
  if (result === 'toWebView') return;
  if (result === QRCodeResult.invalid || result === QRCodeResult.expired) {
    showError({ code: errorCodes[result], message: '' });
    return;
  }
  const id = result;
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

/** Opens the scanner to sign in another device. `openLink` opens shared links, and returns false for all others. */
export const scanToSignIn = (openLink: (link: string) => boolean) =>
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.login,
    onResult: (link) => {
      if (!openLink(link)) signInOtherDevice(link);
    },
  });
