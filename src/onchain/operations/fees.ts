import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { convertWeiToEth, isKnown } from '@/onchain/amounts';
import type { GasFees } from '@/onchain/records/operations';
import { WalletAccountService } from '@/onchain/requests';

const weiPlaces = 18;

/** What the network takes for a transaction at most, in ETH; "NaN" while something of it is unknown. */
export const calculateNetworkFeeWithDecimal = (
  fees: GasFees | undefined,
  gasLimit: string | undefined,
): string => {
  if (!fees || !isKnown(gasLimit) || !isKnown(fees.base_fee) || !isKnown(fees.priority_fee)) return 'NaN';
  const each = new SafeDecimal(fees.base_fee).plus(fees.priority_fee);
  return convertWeiToEth(each.times(gasLimit), weiPlaces);
};

/** How often fees are asked for while they are shown: once a block. */
const blockTime = 12_000;

/** What the network asks for now. */
export const useGasPrice = (enabled = true) =>
  useQuery({ ...WalletAccountService.getGasPrice(), enabled, pollEvery: blockTime });
