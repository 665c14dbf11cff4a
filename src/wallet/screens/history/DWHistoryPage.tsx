/*
 * Shows the wallet's history as four tabs, with a button that leads to the export page. A `type`
 * in the route parameters decides which tab opens first. Without one, the page loads deposits,
 * card purchases and withdrawals, and compares their latest times to choose between the first two
 * tabs.
 */
import Download from 'lucide-react-native/icons/download';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/navigationParts';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ListTabs } from '@/component/tabs/ListTabs';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { useCardPurchaseHistories } from '@/wallet/history/useCardPurchaseHistories';
import { ExchangeHistoryList } from './ExchangeHistoryList';
import { DepositHistoryList, WithdrawHistoryList } from './historyLists';
import { RedPacketHistory } from './RedPacketHistory';

/**
 * The keys are also the values that `first` takes, from the route's `type` or from the comparison
 * below, so they must change together.
 */
const lists = [
  { key: 'deposit', title: 'dw_history_deposits', List: DepositHistoryList },
  { key: 'withdraw', title: 'dw_history_withdrawals', List: WithdrawHistoryList },
  { key: 'conversion', title: 'dw_history_conversions', List: ExchangeHistoryList },
  { key: 'red_packet', title: 'dw_history_red_packets', List: RedPacketHistory },
] as const;

/** Starts with the list that has the latest record. */
const LatestListFirst = () => {
  const deposits = useAllDWCoinsHistories('deposit');
  const purchases = useCardPurchaseHistories();
  const withdrawals = useAllDWCoinsHistories('withdraw');
  // Waits for all three, since a choice made from some of them could open the wrong tab.
  if ([deposits, purchases, withdrawals].some(({ isLoading }) => isLoading)) return <SkeletonRows />;
  // Reads only the first record, so it relies on lists that start with the newest. A list without
  // records counts as 0.
  const latestOf = (list: typeof deposits | typeof purchases) => list.records?.[0]?.timestamp ?? 0;
  // Card purchases count as deposits. With deposits at 300, purchases at 400 and withdrawals at
  // 350, the deposit tab opens. It also opens on a tie, such as when there are no records at all.
  const latestDeposit = Math.max(latestOf(deposits), latestOf(purchases));
  return <ListTabs lists={lists} first={latestOf(withdrawals) > latestDeposit ? 'withdraw' : 'deposit'} />;
};

/** Deposits, withdrawals, conversions and red packets. */
export default function DWHistoryPage() {
  const st = useStr();
  const { accent } = useTheme();
  // The route can be opened without parameters.
  const { type } = useParams('dwHistory') ?? {};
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
      {type ? <ListTabs lists={lists} first={type} /> : <LatestListFirst />}
    </SignedInPage>
  );
}
