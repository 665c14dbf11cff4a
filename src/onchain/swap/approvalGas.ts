import { WalletAccountService } from '@/onchain/requests';

/** What the network would need to approve a token for the router. */
export const approvalGas = (token_address: string, spender_address: string) =>
  WalletAccountService.simulateSwapApprove({ token_address, spender_address });
