/*
 * Shows three kinds of futures records in tabs. The tabs are nested in the wrappers for sign-in
 * and for the futures account, and the route can name the tab that opens first.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ListTabs } from '@/component/tabs/ListTabs';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { CashflowList } from './CashflowList';
import { FundingFeeRecordList } from './FundingFeeRecordList';
import { PositionRecordList } from './PositionRecordList';

/**
 * The keys are also the values of the route's `type`, so renaming one affects links that pass it.
 */
const lists = [
  { key: 'positions', title: 'history_positions', List: PositionRecordList },
  { key: 'cashflow', title: 'futures_records_cashflow', List: CashflowList },
  { key: 'funding', title: 'record_funding', List: FundingFeeRecordList },
] as const;

/** Records of the futures account: closed positions, payments and funding fees. Its route is `FundAllTransactions`. */
export default function FuturesRecordsPage() {
  const st = useStr();
  // The route may be opened without parameters; destructuring `undefined` would throw.
  const { type = 'positions' } = useParams('FundAllTransactions') ?? {};
  return (
    <SignedInPage title={st('futures_records_title')}>
      <WithFuturesAccount>
        <ListTabs lists={lists} first={type} />
      </WithFuturesAccount>
    </SignedInPage>
  );
}
