import type { LucideIcon } from 'lucide-react-native';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import History from 'lucide-react-native/icons/history';
import TicketPercent from 'lucide-react-native/icons/ticket-percent';
import { ScrollView, Text } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Entry {
  page: 'EarnOverviewPage' | 'FSABonusCouponCenterPage' | 'FSAHistoryOrderPage' | 'StructuredLendOrderPage';
  title: PlainMessageId;
  icon: LucideIcon;
}

/** Ways to what belongs to all products. */
const entries: readonly Entry[] = [
  { page: 'EarnOverviewPage', title: 'earn_overview', icon: ChartPie },
  { page: 'FSABonusCouponCenterPage', title: 'earn_coupons', icon: TicketPercent },
  { page: 'FSAHistoryOrderPage', title: 'trade_bot_grid_history', icon: History },
  { page: 'StructuredLendOrderPage', title: 'structured_lend_title', icon: HandCoins },
];

/** The user's own pages of the tab, in a row that scrolls. */
export const EntryBar = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  if (!isSignedIn) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={style.bar}
      contentContainerStyle={style.row}
    >
      {entries.map(({ page, title, icon: Icon }) => (
        <TouchableOpacity key={page} role="link" onPress={() => navigate(page)} style={style.entry}>
          <Icon size={16} color={accent} />
          <Text style={style.title}>{st(title)}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  bar: { flexGrow: 0, flexShrink: 0 },
  row: { gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
  entry: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 8,
    backgroundColor: t.fill,
  },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600', color: t.accent },
}));
