import { QRScannerType } from '@/account/qrSignIn/scanToSignIn';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { extractAddress } from '@/component/link/extractAddress';
import type { WalletCoin } from '@/wallet/terms';
import { keepsColon } from '@/wallet/withdrawal/address';

/** Opens the scanner, and gives the address in the code that it reads. */
export const scanAddress = (coin: WalletCoin | undefined, onRead: (address: string) => void) => {
  const remainColon = coin !== undefined && keepsColon(coin);
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.withdraw,
    remainColon,
    onResult: (text) => {
      const address = extractAddress(text, remainColon).trim();
      if (address) onRead(address);
    },
  });
};
