import { map, type Observable, of, switchMap } from 'rxjs';
import type { Approval, ApproveStatus, toApproval } from '../records/operations';
import type { HistoryRecord } from '../records/ownWallet';
import { WalletAccountService } from '../requests';

/**
 * What the user's own transactions, the newest first, tell of an approval. Each one holds for one swap; one that may be on its
 * way is not given a second time, for each costs a fee.
 */
export const approvalIn = (history: readonly HistoryRecord[], token_address: string): ApproveStatus => {
  const last = history.find(
    ({ status, approve, swap }) =>
      (approve?.token ?? swap?.in_token)?.token_address === token_address &&
      status !== 'failed' &&
      status !== 'cancelled',
  );
  if (!last?.approve) return 'unapproved';
  return last.status === 'success' ? 'approved' : 'pending';
};

/** Whether the router may take this much of a token. Where the service has a word for it that isn't known, the history tells. */
export const approveStatus = (token_address: string, amount: string) => {
  const { key, ask } = WalletAccountService.queryApproveStatus(token_address, amount);
  const complete = ({ approve_status, ...approval }: ReturnType<typeof toApproval>): Observable<Approval> =>
    approve_status === 'unknown'
      ? WalletAccountService.getAssetHistoryList()
          .ask()
          .pipe(map(({ rows }) => ({ ...approval, approve_status: approvalIn(rows, token_address) })))
      : of({ ...approval, approve_status });
  return { key, ask: () => ask().pipe(switchMap(complete)) };
};
