/*
 * Puts a row of five fixed shortcuts inside the balance view of the home page. The shortcuts are
 * plain data in a constant list, and each carries its own way to open a page or a sheet. The row
 * turns each entry into a grid item, translating its title and colouring its icon at render time,
 * so that both follow the current language and theme. Nothing is loaded or kept here.
 */
import type { LucideIcon } from 'lucide-react-native';
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import Bot from 'lucide-react-native/icons/bot';
import CreditCard from 'lucide-react-native/icons/credit-card';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { HomeBalance } from '@/wallet/views/HomeBalance';
import { showDepositSheet, showTransferSheet } from '@/wallet/views/walletSheets';
import { HomeGridItem } from './quickEdit/HomeGridItem';

interface Shortcut {
  /** The servers know it by this. */
  key: string;
  /**
   * The id of a text, not the text itself, as the list is built once, outside any component, where
   * the hook that translates can't be called.
   */
  title: PlainMessageId;
  icon: LucideIcon;
  open: () => void;
}

/**
 * Opens the page for new bots with the grid type already passed along.
 */
const createGrid = () => navigate('CreateBotDetails', { botType: ExchangeOrderType.gridV5 });

/**
 * The order here is the order on the screen. Keys must differ from each other, as the row also
 * uses them as React keys.
 */
const shortcuts: readonly Shortcut[] = [
  {
    key: 'balance_deposit_title',
    title: 'assets_deposit',
    icon: ArrowDownToLine,
    open: () => navigate('Deposit'),
  },
  { key: 'buy_coin', title: 'assets_buy', icon: CreditCard, open: () => showDepositSheet('home') },
  {
    key: 'fund_nav_transfer_both',
    title: 'assets_transfer',
    icon: ArrowLeftRight,
    // Wrapped, so that the press event which the button hands to its handler does not arrive as an
    // argument of the sheet.
    open: () => showTransferSheet(),
  },
  {
    key: 'balance_withdraw_title',
    title: 'assets_withdraw',
    icon: ArrowUpFromLine,
    open: () => navigate('withdraw'),
  },
  { key: 'trade_bot_spot_grid_title', title: 'home_shortcut_grid', icon: Bot, open: createGrid },
];

const Shortcuts = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The icon takes its colour as a prop and not from a style, so it is read from the theme
  // directly.
  const { accent } = useTheme();
  return (
    <View style={style.row}>
      {shortcuts.map(({ key, title, icon: Icon, open }) => (
        <HomeGridItem
          key={key}
          title={st(title)}
          icon={
            <View style={style.icon}>
              <Icon size={20} color={accent} />
            </View>
          }
          action={open}
        />
      ))}
    </View>
  );
};

/** The top of the home page for who is signed in: what they have, and what they do most. */
export default function UserTop() {
  return (
    <HomeBalance>
      <Shortcuts />
    </HomeBalance>
  );
}

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', marginTop: 12 },
  icon: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
}));
