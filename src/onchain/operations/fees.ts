import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { convertWeiToEth, isKnownNumber } from '@/onchain/amounts';
import type { GasFees } from '@/onchain/records/operations';
import { WalletAccountService } from '@/onchain/requests';

const ethDecimals = 18;

/** Maximum network fee of a transaction in ETH; "NaN" if unknown. */
export const calculateNetworkFeeWithDecimal = (
  fees: GasFees | undefined,
  gasLimit: string | undefined,
): string => {
  if (!fees || !isKnownNumber(gasLimit) || !isKnownNumber(fees.base_fee) || !isKnownNumber(fees.priority_fee))
    return 'NaN';
  const feePerGas = new SafeDecimal(fees.base_fee).plus(fees.priority_fee);
  return convertWeiToEth(feePerGas.times(gasLimit), ethDecimals);
};

/** Milliseconds between two blocks, and between updates of displayed fees. */
const blockTime = 12_000;

/** Current network fees. */
export const useGasPrice = (enabled = true) =>
  useQuery({ ...WalletAccountService.getGasPrice(), enabled, refetchInterval: blockTime });
