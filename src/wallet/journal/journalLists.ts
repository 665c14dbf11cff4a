import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import type { Fields } from '@/trade_api/requests';
import { useTokenPages } from '../history/useTokenPages';
import { fetchCoinBizTypes, queryCoinJournal, queryCoinPriceChangeList } from './journalRequests';

const pageSize = 50;

const toEntry = (entry: Data) => ({
  id: String(entry.id),
  time: numberOf(entry.time),
  type: textOf(entry.biz_type) ?? '',
  amount: textOf(entry.amount) ?? '0',
  balance: textOf(entry.balance),
  /** What the coin had cost on average after it, in USDT. */
  costPrice: textOf(entry.cost_price),
});
export type JournalEntry = ReturnType<typeof toEntry>;

/** What has come to a coin and gone from it, the newest first. */
export const useCoinJournalData = (params: Fields) =>
  useTokenPages({
    key: ['wallet', 'journal', 'entries', params],
    ask: (page_token) => queryCoinJournal({ ...params, limit: pageSize, page_token }),
    read: toEntry,
  });

const toPriceChange = (change: Data) => ({
  id: String(change.id),
  time: numberOf(change.create_time),
  costPrice: textOf(change.cost_price),
  lastCostPrice: textOf(change.last_cost_price),
  status: textOf(change.status),
});

/** What the user has said of a coin's average price. */
export const useCoinPriceChangeList = (params: Fields) =>
  useTokenPages({
    key: ['wallet', 'journal', 'changes', params],
    ask: (page_token) => queryCoinPriceChangeList({ ...params, limit: pageSize, page_token }),
    read: toPriceChange,
  });

/** The kinds of business by which the journal can be filtered, with their names. */
export const useCoinBizTypes = () => {
  const { data, isPending } = useQuery({
    key: ['wallet', 'journal', 'types'],
    ask: fetchCoinBizTypes,
    freshFor: Infinity,
  });
  return {
    bizLoading: isPending,
    bizTypes:
      data &&
      recordsOf(data.list).map(({ biz_type, name }) => ({ id: String(biz_type), title: String(name) })),
  };
};
