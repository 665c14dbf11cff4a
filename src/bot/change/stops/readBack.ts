import { catchError, concatMap, first, map, of, takeUntil, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { readBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toast } from '@/component/toast/toast';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** Milliseconds before the first check and between checks, and the maximum number of checks. Records can lag behind a change. */
const [firstDelay, interval, maxChecks] = [500, 2000, 3];

/**
 * Loads a bot again after setting a stop, and warns the user if the server has stored another one. Shows nothing if the record
 * can't be loaded, or doesn't contain the stop.
 */
export const warnIfStopDiffers = (
  bot: Parameters<typeof readBot>[0],
  isAlreadyApplied: (latest: ExchangeOrder) => boolean | undefined,
) => {
  timer(firstDelay, interval)
    .pipe(
      concatMap((index) =>
        readBot(bot).pipe(
          map((latest) => ({
            // Closed bots aren't compared. `isAlreadyApplied` returns undefined if the record doesn't contain the stop.
            isAsRequested: !latest?.isRunning || isAlreadyApplied(latest) !== false,
            isLast: index + 1 >= maxChecks,
          })),
          catchError(() => of({ isAsRequested: true, isLast: true })),
        ),
      ),
      first(({ isAsRequested, isLast }) => isAsRequested || isLast, undefined),
      takeUntil(userChange$),
    )
    .subscribe((lastCheck) => {
      if (lastCheck && !lastCheck.isAsRequested) toast($st('running_stop_differs'), 6000);
    });
};

const stopFields = { 'stop-profit': 'profit_stop', 'stop-loss': 'loss_stop' } as const;

/** Whether a record contains the value of a requested stop, and its upper price for neutral grids. Type and delay may differ. */
export const stopEquals = (
  record: unknown,
  name: keyof typeof stopFields,
  { value, stop_high_price: high }: Fields,
): boolean =>
  isRecord(record) &&
  toNumberOrZero(record[stopFields[name]]) === toNumberOrZero(value) &&
  (high === undefined || toNumberOrZero(record[`${stopFields[name]}_high`]) === toNumberOrZero(high));
