import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { extractQRCodeId, QRCodeResult } from '@/component/link/qrLink';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { toast } from '@/component/toast/toast';
import { followPublicLink } from '@/share/followLink';
import { verifyQrCode } from './requests';

/** What the scanner page is opened for. */
export const QRScannerType = { login: 'login', withdraw: 'withdraw' } as const;
export type QRScannerType = (typeof QRScannerType)[keyof typeof QRScannerType];

interface QRScannerParams {
  title: string;
  from: QRScannerType;
  /** The chain's addresses have a colon of their own. */
  remainColon?: boolean;
  onResult: (text: string) => void;
}

declare module '@/base/route/params' {
  interface RouteParams {
    RQScanner: QRScannerParams;
  }
}

const toastProblem = (error: unknown) => toast(AccountManager.parseQRLoginError($st, error));

/** What the service would say of a code that is refused before it is sent. */
const refusals: Record<string, number> = { [QRCodeResult.invalid]: -100620, [QRCodeResult.expired]: -100621 };

/** Asks whether the device that shows the scanned code may be signed in. */
export const signInOtherDevice = (link: string) => {
  // The code on a picture that somebody has shared.
  if (followPublicLink(link)) return;
  const id = extractQRCodeId(link);
  if (id === 'toWebView') return;
  const refusal = refusals[id];
  if (refusal !== undefined) {
    toastProblem({ code: refusal, message: '' });
    return;
  }
  ProgressHud.show();
  verifyQrCode({ qrcode_id: id })
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({
      next: (device) =>
        appSheet.push({
          content: lazySheet(() => import('@/account/views/qrSignIn/QRScanSheetView'), { id, device }),
          snapPoints: ['85%'],
        }),
      error: toastProblem,
    });
};

/** Opens the scanner, to sign in another device with this one. */
export const scanToSignIn = () =>
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.login,
    onResult: signInOtherDevice,
  });
