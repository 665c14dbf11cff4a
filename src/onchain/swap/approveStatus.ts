import { map, type Observable, of, switchMap } from 'rxjs';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { convertEthToWei as toSmallestUnits, isKnownNumber } from '@/onchain/amounts';
import type { Approval, ApproveStatus, toApproval } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { WalletAccountService } from '@/onchain/requests';

/** Milliseconds after which an approval with an unknown status counts as completed. */
const maxPendingTime = 10 * minute;

/** Whether an approval is known to be for less than this amount in smallest units. */
const isForLess = (
  { token, amount }: NonNullable<HistoryRecord['approve']>,
  requiredAmount: string,
): boolean =>
  token.decimals !== undefined &&
  isKnownNumber(amount) &&
  new SafeDecimal(toSmallestUnits(amount, token.decimals)).lessThan(requiredAmount);

/**
 * A swap needs an approval: a transaction by which the user allows the swap contract to use the tokens. It is valid for one swap.
 * Derives from the user's transactions, newest first, whether a swap of `amount`, in smallest units, is approved.
 */
export const approvalIn = (
  history: readonly HistoryRecord[],
  token_address: string,
  amount: string,
): ApproveStatus => {
  // The latest approval or swap of this token. A swap has used up the approval before it.
  const latestUse = history.find(
    ({ status, approve, swap }) =>
      (approve?.token ?? swap?.in_token)?.token_address === token_address &&
      status !== 'failed' &&
      status !== 'cancelled',
  );
  if (!latestUse?.approve || isForLess(latestUse.approve, amount)) return 'unapproved';
  if (latestUse.status === 'success') return 'approved';
  // False if the server omits the time, which is `NaN` then.
  const isRecent = now() - latestUse.create_time < maxPendingTime;
  // If this is wrong, the server returns no quote for the swap, so nothing is sent.
  if (latestUse.status === 'unknown' && !isRecent) return 'approved';
  // The user isn't asked for another approval meanwhile, as each costs a fee.
  return 'pending';
};

/**
 * Query for whether the swap contract may use this amount, in smallest units. If the server sends an unknown status, the user's
 * transactions decide.
 */
export const approveStatus = (token_address: string, amount: string) => {
  const { key, queryFn } = WalletAccountService.queryApproveStatus(token_address, amount);
  const withKnownStatus = ({
    approve_status,
    ...approval
  }: ReturnType<typeof toApproval>): Observable<Approval> => {
    if (approve_status !== 'unknown') return of({ ...approval, approve_status });
    return WalletAccountService.getAssetHistoryList()
      .queryFn()
      .pipe(map(({ rows }) => ({ ...approval, approve_status: approvalIn(rows, token_address, amount) })));
  };
  return { key, queryFn: () => queryFn().pipe(switchMap(withKnownStatus)) };
};
