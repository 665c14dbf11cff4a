import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { WalletCoin } from '@/wallet/terms';

/** What the network takes of a withdrawal, in its coin: none between users of the exchange; nothing until it is known. */
export const feeOf = ({ fee }: Pick<WalletCoin, 'fee'>, isInternal = false): string | undefined =>
  isInternal ? '0' : fee;

/** What arrives once the network is paid out of the amount; nothing while the fee isn't known. */
export const receivedOf = (amount: string, fee: string | undefined): string | undefined =>
  fee === undefined ? undefined : new SafeDecimal(amount).minus(fee).toFixed();
