import { useState } from 'react';
import { useDebounced } from '@/component/form/useDebounced';
import { useQuery } from '@/network/query/useQuery';
import { convertEthToWei as toSmallestUnits, isKnownNumber } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

const emptyTransfer = { token_address: '', to_address: '', amount: '0' };

/** Gas limit of a simulated transfer. Keeps the last one while loading and after errors. */
const useSimulateTransferGasLimit = (transfer: typeof emptyTransfer | undefined) => {
  const [lastGasLimit, setLastGasLimit] = useState<string>();
  const { data, error, isFetching } = useQuery({
    ...WalletAccountService.simulateTransfer(transfer ?? emptyTransfer),
    enabled: transfer !== undefined,
  });
  if (data !== undefined && data !== lastGasLimit) setLastGasLimit(data);
  return { gasLimit: data ?? lastGasLimit, error, isFetching };
};

interface Transfer {
  token: Pick<WalletToken, 'token_address' | 'decimals'>;
  /** Undefined until the user has entered a valid recipient. */
  to: string | undefined;
  /** In the token, not in its smallest units. */
  amount: string;
  /** Address of the user's wallet. */
  ownAddress: string | undefined;
}

/** Gas limit of the transfer in the form. The server simulates the transfer to find it, so it also reports expected errors. */
export const useTransferGasLimit = ({ token, to, amount, ownAddress }: Transfer) => {
  const { token_address, decimals } = token;
  const debouncedAmount = useDebounced(amount);
  const simulation = useSimulateTransferGasLimit(
    to !== undefined && decimals !== undefined && isKnownNumber(debouncedAmount)
      ? { token_address, to_address: to, amount: toSmallestUnits(debouncedAmount, decimals) }
      : undefined,
  );
  // Before a recipient is entered, the fee is estimated with a transfer to the user's own address.
  const estimate = useQuery({
    ...WalletAccountService.simulateTransfer({
      ...emptyTransfer,
      token_address,
      to_address: ownAddress ?? '',
    }),
    enabled: ownAddress !== undefined && to === undefined,
  });
  return {
    gasLimit: simulation.gasLimit ?? estimate.data,
    /** No transfer to an entered recipient was simulated successfully yet, so `gasLimit` is that of the estimate. */
    isEstimate: simulation.gasLimit === undefined,
    error: simulation.error,
    /** Whether the last simulation has ended, and was for the current amount. */
    isUpToDate: debouncedAmount === amount && !simulation.isFetching,
  };
};
