import { EMPTY, map, switchMap, take, timer } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { DataReportTool } from '@/network/report/DataReportTool';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';

/**
 * Reports once for each user, in rough steps, how much they have: by the balances that the home page asks for anyway.
 * Guests and empty accounts are left out.
 */
export const reportBalance = () =>
  getTradeDependencyInstance()
    .registerUserId()
    .pipe(
      switchMap((userId) =>
        userId
          ? // A moment later everybody has forgotten what belonged to the last user.
            timer(0).pipe(
              switchMap(() => fullBalanceOf(localeData.read().locale).values$),
              take(1),
              map(({ total_in_usdt }) => ({ userId, worth: Number(total_in_usdt) })),
            )
          : EMPTY,
      ),
    )
    .subscribe({
      next: ({ userId, worth }) => {
        if (worth > 0) DataReportTool.reportUserBalance(userId, worth);
      },
      error: () => {},
    });
