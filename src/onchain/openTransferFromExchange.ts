import { navigate } from '@/base/route/navigation';

/**
 * Opens the exchange's withdrawal page, with the on-chain wallet as the recipient. `isFromTrelm`: it was opened from the wallet.
 */
export const openTransferFromExchange = (walletAddress: string | undefined): void =>
  navigate('withdraw', { isFromTrelm: true, targetAddress: walletAddress });
