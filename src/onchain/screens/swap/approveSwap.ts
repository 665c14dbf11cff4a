import { $st } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { convertEthToWei as toSmallestUnits } from '@/onchain/amounts';
import type { ChosenFees } from '@/onchain/operations/choices';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import type { SwapFacts } from '@/onchain/swap/swapFacts';
import { warningsOf } from '@/onchain/swap/warnings';

/** Approves exactly the amount that the swap needs. Does nothing while the approval's state or the fees are unknown. */
export const approveSwap = async (facts: SwapFacts, fees: ChosenFees | undefined) => {
  const { in_token: token, approval, amount } = facts;
  if (!approval || !fees || token.decimals === undefined) return;
  // The approval is useless if too little ETH remains for the swap.
  const totalFee = new SafeDecimal(fees.fee).plus(facts.fees?.fee ?? 0).toFixed();
  await runOperation(
    'approve',
    {
      token,
      spender_address: approval.contract_address,
      amount: toSmallestUnits(amount, token.decimals),
      fees,
    },
    { warnings: warningsOf({ ...facts, fees: { ...fees, fee: totalFee } }, $st) },
  );
};
