import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { isKnownNumber, toWholeTokens } from '@/onchain/amounts';
import { type GasFees, GAS_LIMIT_FOR_CANCEL } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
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
  return toWholeTokens(feePerGas.times(gasLimit), ethDecimals);
};

/** Gas limit of a pending transaction. Speeding it up keeps this limit. If it is unknown, returns the lowest possible one. */
export const gasLimitOf = ({ gas }: HistoryRecord): string => {
  if (isKnownNumber(gas?.gas_limit)) return gas.gas_limit;
  // If the record has the total fee instead, the limit is this fee divided by the fee for one unit of gas.
  const feePerGas = calculateNetworkFeeWithDecimal(gas, '1');
  const limit = new SafeDecimal(orNaN(gas?.fee_amount)).div(feePerGas).ceil();
  const isKnown = limit.isFinite() && limit.greaterThanOrEqualTo(GAS_LIMIT_FOR_CANCEL);
  return isKnown ? limit.toFixed() : GAS_LIMIT_FOR_CANCEL;
};

/** Milliseconds between two blocks, and between updates of displayed fees. */
const blockTime = 12_000;

/** Current network fees. */
export const useGasPrice = (enabled = true) =>
  useQuery({ ...WalletAccountService.getGasPrice(), enabled, refetchInterval: blockTime });
