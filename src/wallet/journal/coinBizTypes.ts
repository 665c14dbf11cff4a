import { useQuery } from '@/network/query/useQuery';
import { recordsOf } from '@/trade_api/orders/fields';
import { fetchCoinBizTypes } from './journalRequests';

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
