import { QRScannerType } from '@/account/qrSignIn/scanToSignIn';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { readScannedAddress } from '@/wallet/address/scannedAddress';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { allowsColon } from '@/wallet/withdrawal/address';

/** Opens the scanner. Calls `onRead` with the address. If the code is for another network, shows a message instead. */
export const scanAddress = (coin: ChainCoin | undefined, onRead: (address: string) => void) => {
  // For most coins, the part of the code before a colon doesn't belong to the address.
  const remainColon = coin !== undefined && allowsColon(coin);
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.withdraw,
    remainColon,
    onResult: (text) => {
      const address = readScannedAddress(text, coin?.protocolDisplay, remainColon);
      if (address) onRead(address);
    },
  });
};
