import Download from 'lucide-react-native/icons/download';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/navigationParts';
import { ListTabs } from '@/component/tabs/ListTabs';
import { ExchangeHistoryList } from './ExchangeHistoryList';
import { DepositHistoryList, WithdrawHistoryList } from './historyLists';
import { RedPacketHistory } from './RedPacketHistory';

const lists = [
  { key: 'deposit', title: 'dw_history_deposits', List: DepositHistoryList },
  { key: 'withdraw', title: 'dw_history_withdrawals', List: WithdrawHistoryList },
  { key: 'conversion', title: 'dw_history_conversions', List: ExchangeHistoryList },
  { key: 'red_packet', title: 'dw_history_red_packets', List: RedPacketHistory },
] as const;

/** Deposits, withdrawals, conversions and red packets. */
export default function DWHistoryPage() {
  const st = useStr();
  const { accent } = useTheme();
  const { type = 'deposit' } = useParams('dwHistory') ?? {};
  return (
    <SignedInPage
      title={st('word_history')}
      right={
        <NavigationRight
          icon={<Download size={20} color={accent} />}
          label={st('withdraw_export')}
          onPress={() => navigate('TransactionExportPage')}
        />
      }
    >
      <ListTabs lists={lists} first={type} />
    </SignedInPage>
  );
}
