/*
 * Puts a row of shortcuts above the futures account view, whose code is loaded on demand through
 * `lazyView`. The shortcuts come from a constant table, so they don't wait for that code. While it
 * loads, a spinner takes its place, and `LoadErrorButton` is the view for a failure.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import ChartLine from 'lucide-react-native/icons/chart-line';
import History from 'lucide-react-native/icons/history';
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { ActionRow } from '@/component/button/ActionRow';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';
import type { Numeric } from '@/network/number/SafeDecimal';

const { View: FuturesAccount } = lazyView(
  async () => {
    // Code and texts load in parallel, and the view is handed over only when both are there, so it
    // doesn't render before its texts. If one of them fails, the whole promise rejects.
    const [account] = await Promise.all([
      import('@/futures/screens/account/FuturesAccount'),
      loadTexts('futures'),
    ]);
    return account.FuturesAccount;
  },
  {
    name: 'futuresAccount',
    fallback: <LoadingView size={24} style={{ height: 160 }} />,
    Problem: LoadErrorButton,
  },
);

/**
 * Entries have the order text id, icon, action. `as const` keeps them as tuples with literal ids;
 * otherwise TypeScript would widen them to arrays of mixed elements.
 */
const actions = [
  [
    'word_transfer',
    ArrowLeftRight,
    // With `isOnTheWay`, the page closes after the transfer.
    () => navigate('FutureAccountCoinTransfer', { coin: 'USDT', isOnTheWay: true }),
  ],
  ['assets_futures_records', History, () => navigate('FundAllTransactions')],
  ['assets_futures_analysis', ChartLine, () => navigate('FuturesProfitAnalysis')],
  ['assets_futures_calendar', CalendarDays, () => navigate('FuturesProfitCalendar')],
] as const;

/** Futures account, shown above its coins. `total`: its value in USDT. The actions require an open account for manual trading. */
export const FuturesSection = ({ total }: { total?: Numeric }) => (
  <>
    {useAccountInfo().isEnableManualAccount && (
      <ActionRow actions={actions} style={{ paddingHorizontal: 8, paddingTop: 16 }} />
    )}
    <FuturesAccount total={total} />
  </>
);
