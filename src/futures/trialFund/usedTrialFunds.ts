import { useState } from 'react';
import { firstValueFrom } from 'rxjs';
import type { EndedPosition } from '@/futures/records/endedPositions';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { TrialBalanceCoin } from './trialBalance';
import { TrialFundAPI, type TrialRecord } from './TrialFundAPI';
import { trialRecordsKey } from './trialRecords';

// The exchange lends trial funds to new futures users. They pay a part of fees and losses, which the records of positions leave
// out. The app then can't state the user's exact profit.

/** Latest trial funds, also used up ones. Most users have none. */
const latestTrialFunds: ServerQuery<TrialRecord[]> = {
  key: [...trialRecordsKey, 'latest'],
  queryFn: () => TrialFundAPI.getRecords({ limit: 20 }),
  staleTime: minute,
};

/** Whether one of the funds may have paid a part of the user's costs and losses between two times. */
const mayHavePaid = (funds: readonly TrialRecord[], startTime: number, endTime = Infinity): boolean =>
  funds.some(({ amount, remaining_amount, create_time, expire_time }) => {
    const isUsed = Number(remaining_amount) < Number(amount);
    // Both are false for unknown times (`NaN`), so that such funds count, too.
    const hadExpired = expire_time <= startTime;
    const wasCreatedLater = create_time >= endTime;
    return isUsed && !hadExpired && !wasCreatedLater;
  });

/** Whether trial funds may have paid a part of the user's costs and losses since `startTime`. False if unknown. */
export const mayHaveUsedTrialFunds = async (startTime: number): Promise<boolean> =>
  mayHavePaid(await firstValueFrom(TrialFundAPI.getRecords({ limit: 20 })).catch(() => []), startTime);

/** Whether trial funds may have paid for an ended position, whose records leave that out. False if unknown. */
export const useMayHaveUsedTrialFunds = ({
  symbol,
  created_time,
  updated_time,
}: Pick<EndedPosition, 'symbol' | 'created_time' | 'updated_time'>): boolean => {
  // Only use cached funds that were loaded after the position ended: older ones don't contain what they have paid for it.
  const [timeSinceEnd] = useState(() => Math.max(0, now() - updated_time));
  const { data = [] } = useQuery({ ...latestTrialFunds, staleTime: Math.min(minute, timeSinceEnd) });
  return symbol.endsWith(`/${TrialBalanceCoin}`) && mayHavePaid(data, created_time, updated_time);
};
