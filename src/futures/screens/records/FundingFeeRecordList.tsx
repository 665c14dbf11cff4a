import { map } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { RecordCard } from '@/component/list/RecordCard';
import { usePagedList } from '@/component/list/usePagedList';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import type { AccountTradeType } from '@/network/edition/edition';
import { askFutures, FutureAccountType } from '../../account/requests';
import { pageWithCursor, sizeOf, type Wanted } from '../../records/recordPages';
import { SignedMoney } from '../pieces/SignedMoney';
import { useSymbolName } from '../pieces/useSymbolName';
import { Note } from './RecordNotes';

/** Amounts are below 0 where money went. */
interface FundingFee {
  symbol: string;
  timestamp: number;
  funding_coin: string;
  funding_fee: string;
}

const toFundingFee = (row: Data): FundingFee => ({
  symbol: String(row.symbol),
  timestamp: numberOf(row.timestamp),
  funding_coin: String(row.funding_coin),
  funding_fee: textOf(row.funding_fee) ?? '0',
});

/** What holding positions has brought in, and what it has cost. */
const useFundingFeeRecord = ({
  accountType = FutureAccountType,
  ...wanted
}: Wanted & { accountType?: AccountTradeType } = {}) => {
  const limit = sizeOf(wanted);
  return usePagedList({
    key: ['futuresFundingFees', accountType, limit, wanted.filterParams],
    ask: (page_cursor) =>
      askFutures<Data>(
        '/trade/funding_fee',
        { accountType, ...wanted.filterParams, limit, ...given({ page_cursor }) },
        accountType,
      ).pipe(map((reply) => pageWithCursor(reply, 'fundings', toFundingFee))),
    enabled: wanted.active,
  });
};

const FundingFeeRecord = ({ data }: { data: FundingFee }) => {
  const st = useStr();
  return (
    <RecordCard
      title={useSymbolName(data.symbol)}
      time={data.timestamp}
      value={<SignedMoney amount={data.funding_fee} coin={data.funding_coin} precision={8} />}
    >
      <Note text={st(Number(data.funding_fee) < 0 ? 'funding_fee_expenses' : 'funding_fee_income')} />
    </RecordCard>
  );
};

/** What has been paid and received for holding positions. */
export const FundingFeeRecordList = () => (
  <PagedList
    list={useFundingFeeRecord()}
    keyExtractor={({ symbol, timestamp }, index) => `${symbol}-${timestamp}-${index}`}
    renderItem={({ item }) => <FundingFeeRecord data={item} />}
    none={useStr()('no_funding_fee_records')}
  />
);
