import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { approvalGas } from './approvalGas';
import { approveStatus } from './approveStatus';
import { isEth } from './swapFacts';

/** Milliseconds between updates of a pending approval. */
const pollInterval = 4000;

/**
 * Loads the approval that allows the swap contract to use the paid token. ETH needs none. `paidAmount` is in the token's smallest
 * unit, and undefined while the input is incomplete.
 */
export const useSwapApproval = (paidToken: WalletToken | undefined, paidAmount: string | undefined) => {
  const address = paidToken?.token_address ?? '';
  const isNeeded = paidToken !== undefined && !isEth(paidToken);
  const status = useQuery({
    ...approveStatus(address, paidAmount ?? ''),
    enabled: isNeeded && paidAmount !== undefined,
    refetchInterval: (last) => (last?.approve_status === 'pending' ? pollInterval : undefined),
  });
  const approval = status.data;
  const gasLimit = useQuery({
    ...approvalGas(address, approval?.contract_address ?? ''),
    enabled: isNeeded && approval?.approve_status === 'unapproved',
  });
  return {
    data: approval,
    /** The approval is needed, but loading or unavailable. */
    isUnknown: isNeeded && !approval,
    /** For the transaction by which the user gives the approval. */
    gasLimit: gasLimit.data,
    requiredQueries: [status, gasLimit],
  };
};
