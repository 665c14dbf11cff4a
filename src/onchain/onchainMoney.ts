import { firstValueFrom } from 'rxjs';
import { roundUpToCents } from '@/network/number/roundUpToCents';
import { pagesUntil } from '@/network/query/pagesUntil';
import { type HistoryRecord, isTransactionPending } from './records/ownWallet';
import { claimableValueOf } from './records/rebates';
import { WalletAccountService } from './requests';
import { TrelmRebateService } from './service/TrelmRebateService';

/** What a pending transaction moves. Approvals move nothing. */
const movedBy = ({ swap, transfer_in, transfer_out }: HistoryRecord) =>
  swap ? { amount: swap.in_amount, token: swap.in_token } : (transfer_out ?? transfer_in);

/**
 * All money of the user on the chain: the wallet, what its pending transactions move, and rebates that aren't paid yet. Before
 * users close their account, the app shows them this list, as the money would be lost with the account.
 */
export const onchainMoney = async () => {
  const [{ total_usd }, history, rebates, claims] = await Promise.all([
    firstValueFrom(WalletAccountService.getWalletInfo().queryFn()),
    // The first page, with the latest transactions, contains all pending ones: a wallet's transactions are executed in order.
    firstValueFrom(WalletAccountService.getAssetHistoryList().queryFn()),
    firstValueFrom(pagesUntil(TrelmRebateService.getUserTokenList().queryFn)),
    firstValueFrom(TrelmRebateService.claimHistoryList().queryFn()),
  ]);
  return [
    { kind: 'onchain' as const, value: roundUpToCents(total_usd), coin: 'USDT' },
    ...history.rows
      .filter(({ status, tx_type }) => isTransactionPending(status) && tx_type !== 'approve')
      .map((record) => {
        const { amount = Number.NaN, token } = movedBy(record) ?? {};
        return { id: record.tx_id, kind: 'onchain' as const, value: amount, coin: token?.symbol };
      }),
    {
      kind: 'onchainCashback' as const,
      value: roundUpToCents(claimableValueOf(rebates).toString()),
      coin: 'USDT',
    },
    ...claims.rows
      .filter(({ status }) => status === 'pending')
      .map(({ claim_id, amount, symbol }) => ({
        id: claim_id,
        kind: 'onchainCashback' as const,
        value: amount,
        coin: symbol,
      })),
  ];
};
