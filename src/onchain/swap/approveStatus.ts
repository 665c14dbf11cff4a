import { map, type Observable, of, switchMap } from 'rxjs';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { convertEthToWei, isKnown } from '@/onchain/amounts';
import type { Approval, ApproveStatus, toApproval } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { WalletAccountService } from '@/onchain/requests';

/** An approval in a state without a known word has been settled by then. */
const settledAfter = 10 * minute;

/** Whether an approval is known to be for less than this, in smallest units. */
const isForLess = ({ token, amount }: NonNullable<HistoryRecord['approve']>, asked: string): boolean =>
  token.decimals !== undefined &&
  isKnown(amount) &&
  new SafeDecimal(convertEthToWei(amount, token.decimals)).lessThan(asked);

/**
 * What the user's own transactions, the newest first, tell of an approval. Each one holds for one swap; one that may be on its
 * way is not given a second time, for each costs a fee. Where nobody can tell for long, the quote does: there is none for what
 * the router may not take.
 */
export const approvalIn = (
  history: readonly HistoryRecord[],
  token_address: string,
  amount: string,
): ApproveStatus => {
  const last = history.find(
    ({ status, approve, swap }) =>
      (approve?.token ?? swap?.in_token)?.token_address === token_address &&
      status !== 'failed' &&
      status !== 'cancelled',
  );
  if (!last?.approve || isForLess(last.approve, amount)) return 'unapproved';
  const isSettled = last.status === 'unknown' && !(now() - last.create_time < settledAfter);
  return last.status === 'success' || isSettled ? 'approved' : 'pending';
};

/** Whether the router may take this much of a token. Where the service has a word for it that isn't known, the history tells. */
export const approveStatus = (token_address: string, amount: string) => {
  const { key, ask } = WalletAccountService.queryApproveStatus(token_address, amount);
  const complete = ({ approve_status, ...approval }: ReturnType<typeof toApproval>): Observable<Approval> =>
    approve_status === 'unknown'
      ? WalletAccountService.getAssetHistoryList()
          .ask()
          .pipe(map(({ rows }) => ({ ...approval, approve_status: approvalIn(rows, token_address, amount) })))
      : of({ ...approval, approve_status });
  return { key, ask: () => ask().pipe(switchMap(complete)) };
};
