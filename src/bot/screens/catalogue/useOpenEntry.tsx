import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import type { ParamsOf } from '@/base/route/params';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { showStopLimitsMoved } from '@/bot/screens/list/showStopLimitsMoved';
import { useAutoCopyBotFollowParseSheet } from '@/bot/screens/published/rankings/paste/useAutoCopyBotFollowParseSheet';
import { BotCreateSource } from '@/bot/terms';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DualCoinType } from '@/earn/dual/terms';
import { useGotoOnChainGrid } from '@/market/views/pair/useGotoOnChainGrid';
import { report } from '@/network/report/analytics';
import { menuKeys } from './entries';
import { EntryRow } from './EntryRow';
import { useBotOrderUserCountInfo } from './useBotOrderUserCountInfo';

/**
 * Analytics events that are reported when the user creates a "moon" grid. The exchange has preset these grids with a wide price
 * range, so that they can run for years.
 */
const moonReports: Partial<Record<string, string>> = {
  btcUsdt: 'strategy_btc_moon_order_submit',
  ethUsdt: 'strategy_eth_moon_order_submit',
};

/** Initial settings of the form for dual investments. */
const dualStarts: Partial<Record<string, ParamsOf<'DualStrategyPage'>>> = {
  [menuKeys.dualBuy]: { kind: 'price_limit', side: DualCoinType.currency },
  [menuKeys.dualSell]: { kind: 'price_limit', side: DualCoinType.base },
  [menuKeys.dualBoth]: { kind: 'cycle_buy' },
};

/** Kinds under which some entries are reported to analytics. */
const reportedAs: Partial<Record<string, string>> = {
  smart_rebalance_multi_coins: ExchangeOrderType.SR,
  LOAN_GRID: ExchangeOrderType.gridV4Futures,
  LEVERAGE_GRID: ExchangeOrderType.gridV4Futures,
};

/** Opens the form for a new bot. `kindKey`: key of the kind in `botKinds`, which the page calls `botType`. */
const openForm = (kindKey: string) => {
  const moonReport = moonReports[kindKey];
  // Measures how long the form takes to open.
  startTiming();
  navigate('CreateBotDetails', {
    botType: kindKey,
    botCreateSource: BotCreateSource.APP_BOT_CREATE,
    ...(moonReport && { botParams: { moon: { submitReport: { key: moonReport } } } }),
  });
};

/** Choice between two kinds of martingale. The third, `martingale_smart_trade`, has an entry of its own in the catalogue. */
const MartingaleMenu = ({ onChoose }: { onChoose: (key: string) => void }) => {
  const st = useStr();
  const users = useBotOrderUserCountInfo();
  return (
    <SheetFrame title={st('martingale_bot_menu_title')}>
      {['martingale_single', 'martingale_multi'].map((key) => {
        const kind = findBotKind(key);
        return (
          kind && (
            <EntryRow
              key={key}
              icon={kind.icon}
              title={st(kind.title)}
              text={st(kind.text)}
              users={users.get(kind.type)}
              onPress={() => onChoose(key)}
            />
          )
        );
      })}
    </SheetFrame>
  );
};

const showMartingaleMenu = () =>
  showDialog(presentInSheet(), ({ answer }) => (
    // Closes the menu, then opens the form.
    <MartingaleMenu onChoose={(key) => answer(() => openForm(key))} />
  ));

/** Returns a function that opens an entry of the catalogue. `key`: one of `menuKeys`, or the key of a kind in `botKinds`. */
export const useOpenEntry = () => {
  const isSignedIn = Boolean(useAccountInfoUserId());
  const goToOnChainGrid = useGotoOnChainGrid();
  const [openPastedLink] = useAutoCopyBotFollowParseSheet();
  return (key: string) => {
    report('app_create_bot_click', { value: reportedAs[key] ?? key, value1: 'new_page', value2: isSignedIn });
    if (key === menuKeys.copy) {
      report('create_copy_bot_click');
      if (isSignedIn) return openPastedLink();
      // Guests probably have no link to paste, so they browse the bots first.
      startTiming();
      navigate('BotRankPage');
    } else if (!isSignedIn) GotoSignInOrSignUpPage();
    else if (key === menuKeys.lead) {
      report('create_trade_bot_click');
      startTiming();
      navigate('CreateAutoCopyBotPage');
    } else if (key === menuKeys.martingale) showMartingaleMenu();
    else if (key === menuKeys.onChainGrid) goToOnChainGrid();
    else if (key === menuKeys.stopLimitPro) showStopLimitsMoved();
    else if (dualStarts[key]) {
      startTiming();
      navigate('DualStrategyPage', dualStarts[key]);
    } else openForm(key);
  };
};
