/*
 * Holds a fixed, ordered table of links, each joining a page name to the id of its title and an
 * icon.
 */
import type { LucideIcon } from 'lucide-react-native';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import History from 'lucide-react-native/icons/history';
import TicketPercent from 'lucide-react-native/icons/ticket-percent';
import type { PlainMessageId } from '@/base/texts/translate';

/**
 * A page that is new to the table has to be added to the union of `page` first, or the table
 * doesn't compile.
 */
interface Entry {
  page: 'EarnOverviewPage' | 'FSABonusCouponCenterPage' | 'FSAHistoryOrderPage' | 'StructuredLendOrderPage';
  title: PlainMessageId;
  /**
   * The component itself, not an element, so the place that renders it chooses size and color.
   */
  icon: LucideIcon;
}

/** Ways to what belongs to all products. One that leads nowhere yet isn't shown. */
export const entries: readonly Entry[] = [
  { page: 'EarnOverviewPage', title: 'earn_overview', icon: ChartPie },
  { page: 'FSABonusCouponCenterPage', title: 'earn_coupons', icon: TicketPercent },
  { page: 'FSAHistoryOrderPage', title: 'trade_bot_grid_history', icon: History },
  { page: 'StructuredLendOrderPage', title: 'structured_lend_title', icon: HandCoins },
];
