import { $st } from '@/base/texts/translate';
import { convertEthToWei } from '../amounts';
import type { ChosenFees } from '../operations/choices';
import { runOperation } from '../operations/runOperation';
import { WalletAccountService } from '../requests';
import type { SwapFacts } from './swapFacts';
import { warningsOf } from './warnings';

/** What the network would need to approve a token for the router. */
export const approvalGas = (token_address: string, spender_address: string) =>
  WalletAccountService.simulateSwapApprove({ token_address, spender_address });

/** Lets the router take what this swap pays, and no more. */
export const allowSwap = async (facts: SwapFacts, fees: ChosenFees | undefined) => {
  const { in_token: token, approval, amount } = facts;
  if (!approval || !fees || token.decimals === undefined) return;
  await runOperation(
    'approve',
    {
      token,
      spender_address: approval.contract_address,
      amount: convertEthToWei(amount, token.decimals),
      fees,
    },
    { warnings: warningsOf(facts, $st) },
  );
};
