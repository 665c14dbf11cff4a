import { usePageFocused } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { DWRecordStatus, isPending, type WalletTransaction } from '@/wallet/terms';
import { depositHistory, useDWWebsocket } from './records';

/** Deposits that should arrive soon. Others that are pending (`isPending`) need an action, or may never arrive. */
const pendingStatuses: ReadonlySet<unknown> = new Set([
  DWRecordStatus.confirmed,
  DWRecordStatus.processing,
  DWRecordStatus.reviewing,
]);

/**
 * The latest deposit that should arrive soon, for users without a balance. It is requested once each time the page becomes
 * visible, and then updated by the stream.
 */
export const usePendingDeposit = () => {
  const num = useNum();
  const enabled = usePageFocused();
  const history = useQuery({ ...depositHistory, enabled });
  const latest = useDWWebsocket('deposit');
  const records = [...(latest ? [latest] : []), ...(history.data ?? [])];
  // Either record may be older, but a deposit that has ended never changes again.
  const finalIds = new Set(records.filter((record) => !isPending(record)).map(({ id }) => id));
  const pendingRecords = records.filter(({ id, status }) => pendingStatuses.has(status) && !finalIds.has(id));
  const coins = useQuery({ ...chainCoins, enabled: enabled && pendingRecords.length > 0 });
  const coinOf = ({ currency }: WalletTransaction) => coins.data?.find((coin) => coin.currency === currency);
  // Deposits below the minimum are never credited.
  const record = pendingRecords.find(
    (pending) => !(Number(pending.amount) < (coinOf(pending)?.limits?.deposit?.min ?? 0)),
  );
  const coin = record && coinOf(record);
  const currentQuery = pendingRecords.length ? coins : history;
  return {
    /** Amount with its coin; `undefined` without such a deposit. */
    pendingAmount: record && coin && num(record.amount, { coin: coin.display_name }),
    /** True until the first response or error. */
    isLoading: !currentQuery.isFetched && !currentQuery.failureCount,
  };
};
