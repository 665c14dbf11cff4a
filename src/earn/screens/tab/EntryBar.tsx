/*
 * Shows signed-in users a row of links that is the same on each page of the tab, while the target
 * of the history link depends on the page. A tap passes the selected page to the entry's `open`.
 * For history, `openHistory` looks up the page in `historyTags`: with tags it opens a sheet for
 * those kinds, without tags it navigates to a separate page.
 */
import type { LucideIcon } from 'lucide-react-native';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import History from 'lucide-react-native/icons/history';
import TicketPercent from 'lucide-react-native/icons/ticket-percent';
import { ScrollView, Text } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate, navigateTo } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { type EarnPageName, tagsOn } from '@/earn/products/earnTabPages';
import type { StakingModuleTag } from '@/earn/terms';

interface Entry {
  title: PlainMessageId;
  icon: LucideIcon;
  /**
   * Gets the page on which the bar is shown. Only the history entry uses it; the others open the
   * same screen from everywhere.
   */
  open: (selectedPage: EarnPageName) => void;
}

/**
 * Kinds of products whose history each page opens. Arbitrage (`arbitrage_v2`) and dual investments have their own history pages.
 * `fm_arbitrage` is the savings page, despite its name. The page `CARD` doesn't show this bar.
 */
const historyTags: Record<EarnPageName, readonly StakingModuleTag[] | undefined> = {
  arbitrage_v2: undefined,
  fm_arbitrage: tagsOn('fm_arbitrage'),
  staking: tagsOn('staking'),
  dual_investment: undefined,
  CARD: undefined,
};
const openHistory = (selectedPage: EarnPageName) => {
  const tags = historyTags[selectedPage];
  // Pages with tags share one sheet, whose import runs only when the passed function is called.
  // The last branch stays on the tab's own route and selects the part with the history, which only
  // the dual page is meant to reach. A new page without tags would end up there too, so it needs
  // its own branch.
  if (tags) openLazySheet(() => import('@/earn/screens/records/HistorySheet'), { tags });
  else if (selectedPage === 'arbitrage_v2') navigate('FSAHistoryOrderPage');
  else navigateTo('ARBITRAGE', { screen: selectedPage, params: { part: 'dual_page_history' } });
};

/**
 * The titles also serve as React keys in the row, so each may occur only once.
 */
const entries: readonly Entry[] = [
  { title: 'earn_overview', icon: ChartPie, open: () => navigate('EarnOverviewPage') },
  { title: 'earn_coupons', icon: TicketPercent, open: () => navigate('FSABonusCouponCenterPage') },
  { title: 'trade_bot_grid_history', icon: History, open: openHistory },
  { title: 'structured_lend_title', icon: HandCoins, open: () => navigate('StructuredLendOrderPage') },
];

/** Links to the user's own pages, in a scrollable row. */
export const EntryBar = ({ selectedPage }: { selectedPage: EarnPageName }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  // Returns after the hooks, as React needs the same hooks in each render, also when the user
  // signs in or out.
  if (!isSignedIn) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={style.bar}
      contentContainerStyle={style.row}
    >
      {entries.map(({ title, icon: Icon, open }) => (
        <TouchableOpacity key={title} role="link" onPress={() => open(selectedPage)} style={style.entry}>
          <Icon size={16} color={accent} />
          <Text style={style.title}>{st(title)}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

/**
 * A `ScrollView` grows by default. Without `flexGrow: 0`, the bar would take height from the page
 * below it.
 */
const styles = createStyles((t) => ({
  bar: { flexGrow: 0, flexShrink: 0 },
  row: { gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
  entry: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  title: { ...font.label, fontWeight: '600', color: t.accent },
}));
