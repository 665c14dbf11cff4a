import { WalletAccountService } from '@/onchain/requests';

/** Gas limit of the approval of a token. */
export const approvalGas = (token_address: string, spender_address: string) =>
  WalletAccountService.simulateSwapApprove({ token_address, spender_address });
