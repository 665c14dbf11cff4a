import { usePageFocused } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { depositHistory, useDWWebsocket } from './records';
import { DWRecordStatus, isPending, type WalletTransaction } from './transaction';

/** Deposits that should arrive soon. Others that are pending (`isPending`) need an action, or may never arrive. */
const arrivingStatuses: ReadonlySet<unknown> = new Set([
  DWRecordStatus.confirmed,
  DWRecordStatus.processing,
  DWRecordStatus.reviewing,
]);

/**
 * The latest deposit that should arrive soon, for users without a balance. It is requested once each time the page becomes
 * visible, and then updated by the stream.
 */
export const useArrivingDeposit = () => {
  const num = useNum();
  const enabled = usePageFocused();
  const history = useQuery({ ...depositHistory, enabled });
  const latest = useDWWebsocket('deposit');
  const records = [...(latest ? [latest] : []), ...(history.data ?? [])];
  // The stream and the history can contain the same deposit, with different statuses. If one of them is final, the other is
  // outdated.
  const finalIds = new Set(records.filter((record) => !isPending(record)).map(({ id }) => id));
  const arrivingRecords = records.filter(
    ({ id, status }) => arrivingStatuses.has(status) && !finalIds.has(id),
  );
  const coins = useQuery({ ...chainCoins, enabled: enabled && arrivingRecords.length > 0 });
  const coinOf = ({ currency }: WalletTransaction) => coins.data?.find((coin) => coin.currency === currency);
  const isBelowMinimum = (record: WalletTransaction) =>
    Number(record.amount) < (coinOf(record)?.limits?.deposit?.min ?? 0);
  // Deposits below the minimum are never credited.
  const record = arrivingRecords.find((arrivingRecord) => !isBelowMinimum(arrivingRecord));
  const coin = record && coinOf(record);
  // The coins are only loaded once there is a deposit to display.
  const currentQuery = arrivingRecords.length ? coins : history;
  return {
    /** Amount with its coin; `undefined` without such a deposit. */
    arrivingAmount: record && coin && num(record.amount, { coin: coin.display_name }),
    /** True until the first response or error. */
    isLoading: !currentQuery.isFetched && !currentQuery.failureCount,
  };
};
