import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

/** Withdrawal fee in the coin; `undefined` while unknown. Internal transfers are free. */
export const feeOf = ({ fee }: Pick<ChainCoin, 'fee'>, isInternal = false): string | undefined =>
  isInternal ? '0' : fee;

/** Amount after the fee; `undefined` while the fee is unknown. */
export const receivedOf = (amount: string, fee: string | undefined): string | undefined =>
  fee === undefined ? undefined : new SafeDecimal(amount).minus(fee).toFixed();
