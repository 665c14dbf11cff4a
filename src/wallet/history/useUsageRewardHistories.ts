import { map } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { DWRecordStatus, type WalletTransaction, WithdrawRecordStatus } from './transaction';

/** Tag of transfers of any kind. Those from `prizeAccount` are prizes. */
const commonTag = 1;
const prizeAccount = 117_512_461;
const isPrize = ({ tag, subAccountId }: { tag?: string; subAccountId?: string }): boolean => {
  // All other tags are only for prizes.
  if (Number(tag) !== commonTag) return true;
  return Number(subAccountId) === prizeAccount;
};

type PrizeRecord = WalletTransaction & { isActivityPrize: true };

/** Common fields of coins that the exchange credits itself, such as prizes: they have no address, transaction id or fee. */
export const offChainDeposit = {
  type: 'deposit',
  internal: true,
  canCancel: false,
  txId: undefined,
  address: undefined,
  tag: undefined,
  fee: undefined,
  confirmations: undefined,
  approvalReason: undefined,
  reasonInner: undefined,
} as const;

const rewards = {
  key: ['wallet', 'rewards'],
  queryFn: () =>
    // An empty coin requests the records of all coins.
    new AssetAPIImpl().requestMoveRecords('').pipe(
      map((moves) =>
        moves
          .filter(({ status, direction }) => status === WithdrawRecordStatus.FINISHED && direction === 'IN')
          .filter(isPrize)
          .map(({ id, currency, timestamp, amount }): PrizeRecord => ({
            ...offChainDeposit,
            isActivityPrize: true,
            status: DWRecordStatus.complete,
            statusInner: WithdrawRecordStatus.FINISHED,
            id: String(id),
            currency: String(currency),
            timestamp: Number(timestamp),
            amount,
          })),
      ),
    ),
};

/** Prizes from the exchange, as deposits. After an error, the last list stays. */
export const useUsageRewardHistories = (enabled = true) => {
  const isFocused = usePageFocused();
  const { data, error, refetch } = useQuery({ ...rewards, enabled: enabled && isFocused });
  return { records: data, error, refetch };
};
