import { WalletAccountService } from '@/onchain/requests';

/** Query for the gas limit of an approval, which allows the contract `spender_address` to spend the user's tokens. */
export const approvalGas = (token_address: string, spender_address: string) =>
  WalletAccountService.simulateSwapApprove({ token_address, spender_address });
