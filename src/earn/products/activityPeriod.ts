import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { getFsaActivityInfo } from '../requests/coupons';

/**
 * When an arbitrage activity runs. All flags are false until that is known, and where there is no such activity.
 *
 * @public
 */
export const useFsaActivityPeriod = (active: boolean, withAuth: boolean, activityKey: string) => {
  const { data, isLoading } = useQuery({
    key: ['earnActivity', activityKey, withAuth],
    ask: () => getFsaActivityInfo(activityKey, withAuth),
    enabled: active,
  });
  const activity = data?.[0];
  const isBefore = activity !== undefined && now() < activity.begin_at;
  const isAfter = activity !== undefined && now() > activity.end_at;
  return {
    beginAt: activity?.begin_at,
    endAt: activity?.end_at,
    isBefore,
    isAfter,
    isInActivityPeriod: activity !== undefined && !isBefore && !isAfter,
    loading: isLoading,
  };
};
