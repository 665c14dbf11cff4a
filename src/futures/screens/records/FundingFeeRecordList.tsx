import { map } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { RecordCard } from '@/component/row/RecordCard';
import { pageSizeOf, type RecordsFilter } from '@/futures/records/recordPages';
import { FutureAccountType, queryFutures, readPage } from '@/futures/requests';
import { SignedMoney } from '@/futures/screens/components/SignedMoney';
import { useSymbolName } from '@/futures/screens/components/useSymbolName';
import { decimalTextField, defineRecord, id, time } from '@/network/answer/fields';
import type { AccountTradeType } from '@/network/edition/edition';
import { omitEmptyFields } from '@/network/request/requests';
import { Note } from './recordNotes';

const toFundingFee = defineRecord({
  symbol: id(),
  timestamp: time(),
  funding_coin: id(),
  /** Negative if the user paid. */
  funding_fee: decimalTextField(),
});

/**
 * Paged list of the funding fees received and paid. The options filter it; no caller sets them at present. `accountType` is sent
 * as a filter, and also selects the credentials of the request.
 */
const useFundingFeeRecord = ({
  accountType = FutureAccountType,
  ...recordsFilter
}: RecordsFilter & { accountType?: AccountTradeType } = {}) => {
  const limit = pageSizeOf(recordsFilter);
  return usePagedList({
    key: ['futuresFundingFees', accountType, limit, recordsFilter.filterParams],
    queryFn: (page_cursor) =>
      queryFutures(
        '/trade/funding_fee',
        { accountType, ...recordsFilter.filterParams, limit, ...omitEmptyFields({ page_cursor }) },
        accountType,
      ).pipe(map(readPage('fundings', toFundingFee))),
    enabled: recordsFilter.active,
  });
};

/** Id of the text for a funding fee. Neutral if the amount is unknown. */
export const fundingName = (amount: string) => {
  if (Number.isNaN(Number(amount))) return 'record_funding';
  return Number(amount) < 0 ? 'funding_fee_expenses' : 'funding_fee_income';
};

const FundingFeeRecord = ({ data }: { data: ReturnType<typeof toFundingFee> }) => {
  const st = useStr();
  return (
    <RecordCard
      title={useSymbolName(data.symbol)}
      time={data.timestamp}
      value={<SignedMoney amount={data.funding_fee} coin={data.funding_coin} precision={8} />}
    >
      <Note text={st(fundingName(data.funding_fee))} />
    </RecordCard>
  );
};

/** Lists funding fees received and paid. */
export const FundingFeeRecordList = () => (
  <PagedList
    list={useFundingFeeRecord()}
    keyExtractor={({ symbol, timestamp }, index) => `${symbol}-${timestamp}-${index}`}
    renderItem={({ item }) => <FundingFeeRecord data={item} />}
    emptyState={useStr()('no_funding_fee_records')}
  />
);
