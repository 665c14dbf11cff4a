import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { codeOf } from '@/network/request/codeOf';
import { feesOf } from '@/onchain/operations/chosenFees';
import type { GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { WalletToken } from '@/onchain/records/tokens';
import { gasReserve, mostEthOf } from './swapAmounts';
import { askedFor, swapQuote } from './swapQuote';
import { tooLittleEth } from './warnings';

interface Wanted {
  in_token: WalletToken;
  out_token: WalletToken;
  balance: string;
  slippage?: string;
  price: GasPrice;
  gasType: GasOptionType;
}

/** What the network takes to swap all of a balance. Where it can't pay for that either, the reserve alone has to do. */
const feeForAll = async ({ in_token, out_token, balance, slippage, price, gasType }: Wanted) => {
  const asked = askedFor({ in_token, out_token }, balance, slippage);
  if (!asked) return '0';
  try {
    const { gas_limit } = await queries.fetch(swapQuote(asked));
    return feesOf(price, gasType, gas_limit)?.fee ?? '0';
  } catch (error) {
    if (codeOf(error) === tooLittleEth) return '0';
    throw error;
  }
};

/** How much ETH can be swapped, and how much stays for the network's fees. */
export const findMostEth = async (wanted: Wanted) => {
  const fee = await feeForAll(wanted);
  return { most: mostEthOf(wanted.balance, fee), kept: new SafeDecimal(fee).plus(gasReserve).toFixed() };
};
