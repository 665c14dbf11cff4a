/*
 * Defines the shortcuts that the app offers, with their texts, icons and actions, and arranges
 * them in titled groups. `shortcutGroups` builds the list anew on each call, and nothing is opened
 * until an `open` function runs. Actions that need an account check for it at that moment, and
 * larger modules such as the wallet's sheets are imported only then. `edition`, `click` and
 * `isHot` are plain data here: the list isn't filtered by them.
 */
import type { LucideIcon } from 'lucide-react-native';
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import BookUser from 'lucide-react-native/icons/book-user';
import Bot from 'lucide-react-native/icons/bot';
import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import ChartCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import Coins from 'lucide-react-native/icons/coins';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Flame from 'lucide-react-native/icons/flame';
import Gift from 'lucide-react-native/icons/gift';
import Compare from 'lucide-react-native/icons/git-compare-arrows';
import Grid from 'lucide-react-native/icons/grid-3x3';
import Headset from 'lucide-react-native/icons/headset';
import History from 'lucide-react-native/icons/history';
import InfinityIcon from 'lucide-react-native/icons/infinity';
import Lock from 'lucide-react-native/icons/lock';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import Scale from 'lucide-react-native/icons/scale';
import Split from 'lucide-react-native/icons/split';
import TrendingDown from 'lucide-react-native/icons/trending-down';
import UserPlus from 'lucide-react-native/icons/user-plus';
import Vote from 'lucide-react-native/icons/vote';
import Wallet from 'lucide-react-native/icons/wallet';
import WalletCards from 'lucide-react-native/icons/wallet-cards';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { switchAppHomeMain } from '@/base/route/homeMain';
import type { ArbitrageRouterName } from '@/base/route/names';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import type { PlainMessageId } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { openBotTab } from '@/bot/list/openBotTab';
import { showErrorToast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { SNAR_LOW, STRAITSX_PAY_CARD } from './shortcutKeys';

export interface Shortcut {
  /** Identifies the shortcut in the selections that users have saved on the server: never change it. */
  key: string;
  /**
   * Id of the text, not the text itself. It can differ from `key`: the shortcut with the key
   * `invitation_poster_title` has the title `home_quick_features_referral`. A new title therefore
   * doesn't affect saved selections.
   */
  title: PlainMessageId;
  icon: LucideIcon;
  /**
   * The type promises no result, so callers can't be expected to wait for an action or to handle
   * its failure. Asynchronous actions deal with errors themselves, as those with `showErrorToast`
   * do.
   */
  open: () => void;
  /** Name of the tap in analytics. Taps without one aren't reported. */
  click?: string;
  /** "sister" is the edition that the code calls Dunra. Default: both. */
  edition?: 'main' | 'sister';
  /**
   * Either true or left out, so there is no separate false to handle.
   */
  isHot?: true;
}

interface ShortcutGroup {
  title: PlainMessageId;
  /**
   * Shown in this order. `ShortcutsPage` keeps a repeated shortcut only in its first group, so the
   * order of the groups matters too: `deposit` appears there under `home_shortcuts_funds`, and not
   * again under `home_shortcuts_more`.
   */
  items: readonly Shortcut[];
}

/** Asks guests to sign in first. Pages with `SignedInPage`, such as the deposit page, also do so themselves. */
const withSignIn = (open: () => unknown) => () => {
  // Reads the account when the user taps, not when the list is built, so the same list works
  // before and after signing in. For guests, `open` is neither called nor handed on to the sign-in
  // page.
  if (accountInfo.read().userId === undefined) GotoSignInOrSignUpPage();
  else open();
};
/** Loads the wallet's sheets and their texts on demand. */
const loadSheets = async () => {
  // Both loads run at the same time, and the sheets are returned only when their texts are there
  // as well. If either load fails, the promise rejects, and the shortcuts that call this show an
  // error toast.
  const [sheets] = await Promise.all([
    import('@/wallet/views/walletSheets'),
    loadTexts('wallet/views/walletSheets'),
  ]);
  return sheets;
};
/** `botType`: a type of bot, or the `key` of a `BotKind`. */
const openBotForm = (botType: string) => withSignIn(() => navigate('CreateBotDetails', { botType }));
/** Opens the featured lock-fund bot, or the form for a spot grid if there is none. */
const openLockFund = async () => {
  // Imported on the first tap, so that building the list of shortcuts doesn't load this module.
  const { lockFunds } = await import('@/bot/published/lockFund/lockFunds');
  // Takes the first bot. An empty list leaves `bot` undefined, which leads to the form. A failed
  // request rejects instead, so the user then sees an error toast and not the form.
  const [bot] = await queries.fetch(lockFunds);
  if (bot) navigate('EBBotFeedDetail', { hmOrderId: bot.id, hmOrderType: bot.type });
  else navigate('CreateBotDetails', { botType: ExchangeOrderType.gridV5 });
};
/**
 * Returns a function instead of navigating at once, because it is called while the shortcuts are
 * being defined. The params are nested: `main` opens its `ARBITRAGE` screen, which in turn opens
 * the given one. The type accepts only the keys of `ArbitrageRouterName` and `CARD`, so a misspelt
 * name doesn't compile.
 */
const openEarnTab = (screen: keyof typeof ArbitrageRouterName | 'CARD') => () =>
  navigate('main', { screen: 'ARBITRAGE', params: { screen } });

/**
 * Defined once, as two groups contain it. Sharing the object keeps the key the same in both, which
 * is how repeated shortcuts are recognised.
 */
const deposit: Shortcut = {
  key: 'balance_deposit_title',
  title: 'balance_deposit_title',
  icon: ArrowDownToLine,
  open: () => navigate('Deposit'),
};
/**
 * Contained in three groups: funds, earn and more. Its key is a constant from `shortcutKeys`, so
 * code that refers to this shortcut by key doesn't need to import the groups and their icons.
 */
const card: Shortcut = {
  key: STRAITSX_PAY_CARD,
  title: 'home_quick_visa_card_straitsx',
  icon: WalletCards,
  open: openEarnTab('CARD'),
  edition: 'main',
};
/**
 * Contained in the groups for markets and more, so it stays available if the predictions next to
 * it are left out.
 */
const memeCoins: Shortcut = {
  key: SNAR_LOW,
  title: 'meme.main.page.title',
  icon: Flame,
  open: () => navigate('SnarlowMainPage'),
  edition: 'main',
  isHot: true,
};

/**
 * Kept apart from the list because it is optional. If `hasPredictions` is false, an empty array is
 * spread in its place, and the markets group has two items instead of three.
 */
const predictions: Shortcut = {
  key: 'predict_page_title',
  title: 'predict_page_entrance_title',
  icon: Vote,
  // Passes no `orders`, so the page opens without ids of the user's orders.
  open: () => navigate('FeedUsElectionPage'),
  edition: 'main',
};

/** All shortcuts. The same one can be in several groups. */
export const shortcutGroups = (hasPredictions: boolean): readonly ShortcutGroup[] => [
  {
    title: 'home_shortcuts_funds',
    items: [
      deposit,
      {
        key: 'buy_coin',
        title: 'buy_coin',
        icon: CreditCard,
        open: withSignIn(() =>
          loadSheets().then((sheets) => sheets.showDepositSheet('home'), showErrorToast),
        ),
        // The two spaces are part of the name in analytics.
        click: 'Deposit Withdraw  Buy',
        edition: 'main',
      },
      {
        key: 'fund_nav_transfer_both',
        title: 'fund_nav_transfer_both',
        icon: ArrowLeftRight,
        open: withSignIn(() => loadSheets().then((sheets) => sheets.showTransferSheet(), showErrorToast)),
      },
      {
        key: 'balance_withdraw_title',
        title: 'balance_withdraw_title',
        icon: ArrowUpFromLine,
        open: () => navigate('withdraw'),
      },
      {
        key: 'wallet_nav_title_history',
        title: 'wallet_nav_title_history',
        icon: History,
        open: () => navigate('dwHistory'),
      },
      {
        key: 'address_book_title',
        title: 'address_book_title',
        icon: BookUser,
        open: withSignIn(() => navigate('AddressBookPage')),
      },
      card,
    ],
  },
  {
    title: 'word_bots',
    items: [
      {
        key: 'trade_bot_spot_grid_title',
        title: 'trade_bot_spot_grid_title',
        icon: Grid,
        open: openBotForm(ExchangeOrderType.gridV5),
        click: 'Spot Grid',
      },
      {
        key: 'futures_grid',
        title: 'futures_grid',
        icon: ChartCombined,
        open: openBotForm(ExchangeOrderType.gridV4Futures),
        click: 'Futures Grid',
      },
      {
        key: 'hedge_grid_title',
        title: 'hedge_grid_title',
        icon: Scale,
        open: openBotForm(ExchangeOrderType.gridV4FuturesHedgeGrid),
        click: 'Cross Margin Futures Grids',
      },
      {
        key: 'martingale_bot_title',
        title: 'martingale_bot_title',
        icon: TrendingDown,
        open: openBotForm(ExchangeOrderType.martingale),
      },
      {
        key: 'trading_smart_rebalance',
        title: 'trading_smart_rebalance',
        icon: ChartPie,
        open: openBotForm(`${ExchangeOrderType.SR}_multi_coins`),
        click: 'Rebalancing Bot',
      },
      {
        key: 'order_ig',
        title: 'order_ig',
        icon: InfinityIcon,
        open: openBotForm(ExchangeOrderType.ig),
        click: 'Infinity Grid',
      },
      {
        key: 'home_quick_features_aip',
        title: 'home_quick_features_aip',
        icon: CalendarClock,
        open: openBotForm(ExchangeOrderType.aip),
      },
      {
        key: 'home_eb_card_title',
        title: 'home_eb_card_title',
        icon: Lock,
        open: withSignIn(() => openLockFund().catch(showErrorToast)),
      },
      {
        key: 'home_grid_quick_bot_title',
        title: 'home_grid_quick_bot_title',
        icon: Bot,
        // Leads to a menu and not to the form of one type of bot, so there is no `botType` to
        // pass. This action doesn't check for an account either, unlike those of `openBotForm`.
        open: () => openBotTab('createBotMenu'),
      },
    ],
  },
  {
    title: 'word_earn',
    items: [
      {
        key: 'creat_order_study_sheet_arbitrage',
        title: 'home_quick_features_futures_sopt_arbitrage',
        icon: Compare,
        open: openEarnTab('arbitrage_v2'),
        click: 'Futures-Spot Arbitrage',
      },
      {
        key: 'home_quick_features_dual',
        title: 'home_quick_features_structrured_products',
        icon: Split,
        open: openEarnTab('dual_investment'),
        click: 'Structured Products',
      },
      {
        key: 'finance_deposit',
        title: 'finance_deposit',
        icon: PiggyBank,
        open: openEarnTab('fm_arbitrage'),
        click: 'Savings',
      },
      {
        key: 'fm_staking_title',
        title: 'fm_staking_title',
        icon: Coins,
        open: openEarnTab('staking'),
        click: 'Staking',
      },
      card,
    ],
  },
  {
    title: 'home_shortcuts_markets',
    items: [
      {
        key: 'wallet_account',
        title: 'wallet_account',
        icon: Wallet,
        // The on-chain wallet.
        open: () => switchAppHomeMain('TrelmMain'),
        edition: 'main',
      },
      ...(hasPredictions ? [predictions] : []),
      memeCoins,
    ],
  },
  {
    title: 'home_shortcuts_more',
    items: [
      {
        key: 'invitation_poster_title',
        title: 'home_quick_features_referral',
        icon: UserPlus,
        open: withSignIn(() => navigate('InvitedRebatePage')),
      },
      deposit,
      {
        key: 'title_service',
        title: 'home_quick_features_customer_support',
        icon: Headset,
        // Not wrapped in `withSignIn`, so the shortcut doesn't send guests to the sign-in page
        // when they look for help.
        open: () => navigate('SupportPage'),
        click: 'Support',
      },
      {
        key: 'red_packet',
        title: 'red_packet',
        icon: Gift,
        open: withSignIn(() => navigate('RedPacket')),
        edition: 'sister',
      },
      card,
      memeCoins,
    ],
  },
];
