import { useState } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { WithFuturesAccount } from '../account/WithFuturesAccount';
import { CashflowList } from './CashflowList';
import { FundingFeeRecordList } from './FundingFeeRecordList';
import { PositionRecordList } from './PositionRecordList';

const lists = [
  { key: 'positions', title: 'history_positions', List: PositionRecordList },
  { key: 'cashflow', title: 'futures_records_cashflow', List: CashflowList },
  { key: 'funding', title: 'record_funding', List: FundingFeeRecordList },
] as const;

/** What has become of the futures account's money. */
export default function FuturesRecordsPage() {
  const st = useStr();
  const { type = 'positions' } = useParams('FundAllTransactions') ?? {};
  const [shown, setShown] = useState(type);
  const { key: chosen, List } = lists.find(({ key }) => key === shown) ?? lists[0];
  return (
    <SignedInPage title={st('futures_records_title')}>
      <WithFuturesAccount>
        <ChoicePills
          choices={lists.map(({ key, title }) => ({ key, title: st(title) }))}
          chosen={chosen}
          onChoose={setShown}
          style={{ paddingBottom: 8 }}
        />
        <List key={chosen} />
      </WithFuturesAccount>
    </SignedInPage>
  );
}
