import { firstValueFrom, of } from 'rxjs';
import { vi } from 'vitest';
import * as questions from '@/component/alert/showQuestion';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ChosenFees } from '@/onchain/operations/choices';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// If the user relied on the old value (`outdatedBy`), nothing may be sent. `trialsForTests` describes the details.

/** Fees too low for a block, so that transactions stay pending. A replacement must offer at least 10% more: a higher `factor`. */
const feesOf = (factor: number): ChosenFees => ({
  base_fee: new SafeDecimal(1_000_000).times(factor).toFixed(),
  priority_fee: new SafeDecimal(1000).times(factor).toFixed(),
  gas_limit: '21000',
  type: 'slow',
  fee: '0',
});

/** Sends a transaction for each trial, which the form speeds up or cancels while it is pending. */
const replacing =
  (kind: 'speedUp' | 'cancel'): StartTrial =>
  async ({ simulate }) => {
    vi.spyOn(questions, 'showQuestion').mockReturnValue(of(true));
    const token = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18 });
    const sent = await runOperation('toExchange', { token, amount: '1000000000000000', fees: feesOf(1) });
    if (sent.status !== 'accepted') throw new Error('Nothing was sent');
    // The service needs a moment to sign it.
    await simulate('clock', { shift: 5000 });
    const read = () =>
      firstValueFrom(WalletAccountService.getAssetHistoryDetail({ tx_id: sent.reply.tx_id }).queryFn());
    /** Loads the transaction, as the form does when it opens. Returns the function that sends the replacement. */
    const replace = async (how: 'speedUp' | 'cancel', factor: number) => {
      const record = await read();
      return () => runOperation(how, { record, fees: feesOf(factor) });
    };
    return {
      open: () => replace(kind, 4),
      read: async () => {
        const { status, gas } = await read();
        return { status, fee: gas?.base_fee };
      },
      expected: (before) => ({
        ...before,
        ...(kind === 'cancel' && { status: 'cancelling' }),
        fee: feesOf(4).base_fee,
      }),
      // The second device opens its own form and confirms it at once.
      outdatedBy: {
        'the fees': () => submit(replace('speedUp', 2)),
        // A transaction can be cancelled only once.
        ...(kind === 'speedUp' && { 'the state': () => submit(replace('cancel', 2)) }),
      },
    };
  };

/** `undefined`: the change relies on no displayed values. */
export const onchainTrials: AreaTrials<'onchain'> = {
  'onchain.claim': undefined,
  'onchain.follow': undefined,
  'onchain.manage': undefined,
  'onchain.operate': { speedUp: replacing('speedUp'), cancel: replacing('cancel') },
};
