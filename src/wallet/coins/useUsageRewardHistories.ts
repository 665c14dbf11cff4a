import { map } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPIImpl } from '@/trade_api/account/assetApi';
import { DWRecordStatus, WithdrawRecordStatus } from '@/trade_api/account/walletRecords';

/** Moves with this tag are prizes only when they come from the account that pays them. */
const prizeTag = 1;
const prizeAccount = 117_512_461;

const rewards = {
  key: ['wallet', 'rewards'],
  ask: () =>
    new AssetAPIImpl().requestMoveRecords('').pipe(
      map((moves) =>
        moves
          .filter(({ status, direction }) => status === WithdrawRecordStatus.FINISHED && direction === 'IN')
          .filter(
            ({ tag, subAccountId }) => Number(tag) !== prizeTag || Number(subAccountId) === prizeAccount,
          )
          .map(({ id, tag, currency, timestamp, amount }) => ({
            id: String(id),
            txId: '',
            internal: true,
            statusInner: WithdrawRecordStatus.FINISHED,
            status: DWRecordStatus.complete,
            currency: String(currency),
            timestamp: Number(timestamp),
            type: 'deposit' as const,
            amount,
            fee: '',
            address: '',
            tag: String(tag),
            isActivityPrize: true,
            direction: 'OUT' as const,
          })),
      ),
    ),
};

/**
 * What the exchange has given to the user, told as deposits. After a failure the last list stays.
 *
 * @public
 */
export const useUsageRewardHistories = () => {
  const { data, isLoading, error, refetch } = useQuery({ ...rewards, enabled: usePageFocused() });
  return { records: data, isLoading, error, refetch };
};
