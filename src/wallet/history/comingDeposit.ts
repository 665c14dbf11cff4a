import { usePageFocused } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { DWRecordStatus } from '@/wallet/terms';
import { depositHistory, isUnderWay, useDWWebsocket } from './records';

/** Others wait for somebody, or may never arrive: nobody is told that these are on their way. */
const comingStates: ReadonlySet<unknown> = new Set([
  DWRecordStatus.confirmed,
  DWRecordStatus.processing,
  DWRecordStatus.reviewing,
]);

/**
 * The latest deposit that is on its way, for pages that would otherwise say that there is nothing. They ask once each time
 * they come to the front; from then on the account's stream tells.
 */
export const useComingDeposit = () => {
  const num = useNum();
  const enabled = usePageFocused();
  const history = useQuery({ ...depositHistory, enabled });
  const latest = useDWWebsocket('deposit');
  const records = [...(latest ? [latest] : []), ...(history.data ?? [])];
  // Either may be the older one, but what has ended stays so.
  const ended = new Set(records.filter((record) => !isUnderWay(record)).map(({ id }) => id));
  const record = records.find(({ id, status }) => comingStates.has(status) && !ended.has(id));
  const coins = useQuery({ ...chainCoins, enabled: enabled && record !== undefined });
  const coin = coins.data?.find(({ currency }) => currency === record?.currency);
  const awaited = record ? coins : history;
  return {
    /** How much it is; nothing where none is known of. */
    coming: record && coin && num(record.amount, { coin: coin.display_name }),
    /** Until the first answer, or the first failure: nobody waits for a bad line. */
    isAwaited: !awaited.isFetched && !awaited.failureCount,
  };
};
