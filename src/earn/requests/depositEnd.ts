import { catchError, defer, of, switchMap, throwError } from 'rxjs';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isFinalDeposit, queryFMCoinInvest, queryFMCoinRedeem } from '@/trade_api/coinDeposits';

/**
 * How a deposit of the older service has ended, or its return. One that takes longer than 6 seconds is still under way: its
 * record says so.
 *
 * @public
 */
export const queryFMArbitrageRecordObservable = (clientDepositId: string, isInvest: boolean) =>
  defer(() => {
    const query = isInvest ? queryFMCoinInvest : queryFMCoinRedeem;
    const readEnd = () =>
      query(clientDepositId).pipe(
        switchMap((record) => (isFinalDeposit(record.status) ? of(record) : throwError(() => ({ record })))),
      );
    return requestWithRetry(readEnd, {
      name: isInvest ? 'queryFMInvestRecordObservable' : 'queryFMRedeemRecordObservable',
      maxRetryCount: 3,
    }).pipe(
      catchError((error: Partial<{ record: Record<string, unknown> }>) =>
        error.record ? of(error.record) : throwError(() => error),
      ),
    );
  });
