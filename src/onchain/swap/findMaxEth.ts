import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { feesOf } from '@/onchain/operations/chosenFees';
import type { GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { WalletToken } from '@/onchain/records/tokens';
import { gasReserve, maxEthOf } from './swapAmounts';
import { quoteRequestFor, swapQuote } from './swapQuote';
import { tooLittleEth } from './warnings';

interface MaxSwap {
  in_token: WalletToken;
  out_token: WalletToken;
  /** In ETH. */
  balance: string;
  /** In percent. Undefined while unknown. */
  slippage?: string;
  gasPrice: GasPrice;
  gasType: GasOptionType;
}

/** Estimated fee in ETH to swap the whole balance. 0 if it can't be estimated, for example because the balance is too low. */
const feeForAll = async ({ in_token, out_token, balance, slippage, gasPrice, gasType }: MaxSwap) => {
  const quoteRequest = quoteRequestFor({ in_token, out_token }, balance, slippage);
  if (!quoteRequest) return '0';
  try {
    const { gas_limit } = await queries.fetch(swapQuote(quoteRequest));
    return feesOf(gasPrice, gasType, gas_limit)?.fee ?? '0';
  } catch (error) {
    if (errorCodeOf(error) === tooLittleEth) return '0';
    throw error;
  }
};

/** Maximum amount of ETH for a swap, and the part that is kept for fees: the swap's own fee, and a reserve for later ones. */
export const findMaxEth = async (swap: MaxSwap) => {
  const fee = await feeForAll(swap);
  return {
    maxAmount: maxEthOf(swap.balance, fee),
    reservedForFees: new SafeDecimal(fee).plus(gasReserve).toFixed(),
  };
};
