import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import CircleMinus from 'lucide-react-native/icons/circle-minus';
import FolderPen from 'lucide-react-native/icons/folder-pen';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import List from 'lucide-react-native/icons/list';
import OctagonPause from 'lucide-react-native/icons/octagon-pause';
import Play from 'lucide-react-native/icons/play';
import Scale from 'lucide-react-native/icons/scale';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import UnfoldVertical from 'lucide-react-native/icons/unfold-vertical';
import Ungroup from 'lucide-react-native/icons/ungroup';
import Workflow from 'lucide-react-native/icons/workflow';
import { currentForm } from '@/base/route/currentForm';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import { hasLeftovers, payOutLeftovers } from '@/bot/change/basket/payOutLeftovers';
import { coinsToSell } from '@/bot/change/close/sellNow';
import { dissolveGroup } from '@/bot/change/group/botGroups';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { interruptPosition } from '@/bot/change/position/interruptPosition';
import { openRound } from '@/bot/change/start/openRound';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { heldCoins } from '@/bot/read/heldCoins';
import {
  showBasket,
  showCopyStop,
  showMoney,
  showPlan,
  showPriceRange,
  showReducePosition,
  showRule,
  showSellNow,
  showSlippage,
  showStopPercent,
  showBotGroup,
} from '@/bot/screens/change/openers';
import { findBotKind, type FormKey } from '@/bot/screens/create/botKinds';
import { AlertOb } from '@/component/alert/AlertOb';
import { showActions } from '@/component/sheet/showActions';
import { coinName } from '@/market/pair/coinName';
import { type ActionHandler, type Actions, add, margin, payOut, stops, takeOut } from './actionParts';

// Buttons to change running bots, except grids (`gridActions`) and dual investment bots (`dualActions`). `kindActions` lists which
// kinds of bots have them. Imported functions such as `add` and `margin` return buttons with a title and icon, which call the
// passed function with the latest record of the bot.

const addMoney: ActionHandler = (bot) => showMoney(bot, { direction: 'in' });
const takeMoney: ActionHandler = (bot) => showMoney(bot, { direction: 'out' });

/** Actions to add money and take it out. Margin has one sheet for both. */
export const moneyActions = (bot: ExchangeOrder): Actions => {
  const funds = transferableFundsOf(bot);
  if (!funds) return [];
  return funds.type === 'margin' ? [margin(addMoney)] : [add(addMoney), takeOut(takeMoney)];
};

export const arbitrageActions = (bot: BotOf<'fsa' | 'cm_fsa'>): Actions => {
  // A pending change of the position can only be interrupted.
  if (positionChange(bot)) {
    // Passes the bot as displayed, and not its latest record: another device can have started another change since, which the user
    // hasn't seen.
    const run = () => void interruptPosition(bot);
    return [{ key: 'interrupt', title: $st('bot_interrupt'), icon: OctagonPause, run }];
  }
  const fundActions = [
    ...moneyActions(bot),
    payOut((latest) => showMoney(latest, { direction: 'out', of: 'profit' })),
  ];
  // Coin-margined arbitrages have no leverage, so there is no margin to change.
  if (bot.orderType === 'cm_fsa') return fundActions;
  return [...fundActions, margin((latest) => showMoney(latest, { direction: 'in', of: 'margin' }))];
};

const percentStops = (bot: ExchangeOrder): Actions =>
  percentStopsOf(bot)
    ? stops(
        (latest) => showStopPercent(latest, { side: 'takeProfit' }),
        (latest) => showStopPercent(latest, { side: 'stopLoss' }),
      )
    : [];

const confirmLeftovers: ActionHandler = (bot) =>
  AlertOb({
    title: $st('sr_return_small_coin_confirm_sheet_title'),
    content: $st('sr_return_small_coin_confirm_sheet_tips'),
    okText: $st('bot_leftovers'),
  }).subscribe((isConfirmed) => {
    if (isConfirmed) void payOutLeftovers(bot);
  });

/** Actions of portfolios that are rebalanced. */
export const basketActions = (bot: ExchangeOrder): Actions => [
  ...moneyActions(bot),
  ...percentStops(bot),
  { key: 'basket', title: $st('bot_basket_title'), icon: ChartPie, run: showBasket },
  { key: 'rule', title: $st('bot_basket_rule'), icon: Scale, run: showRule },
  {
    key: 'slippage',
    title: $st('trading_bot_advanced_slippage_control'),
    icon: SlidersHorizontal,
    run: showSlippage,
  },
  ...(hasLeftovers(bot)
    ? [
        {
          key: 'leftovers',
          title: $st('bot_leftovers'),
          icon: HandCoins,
          run: confirmLeftovers,
        },
      ]
    : []),
];

/** Margin, and closing a part of the position. */
export const smartTradeActions = (bot: BotOf<'futures_smart_trade'>): Actions => [
  ...moneyActions(bot),
  ...(bot.exchangeFSTOrder.displayed.positionSize
    ? [{ key: 'reduce', title: $st('bot_reduce_title'), icon: CircleMinus, run: showReducePosition }]
    : []),
];

/** Each coin has its own range. */
const choosePriceRange: ActionHandler = (bot) => {
  const coins = heldCoins(bot.exchangeMTGOrder);
  const entries = coins.map(({ base }) => ({
    key: base,
    title: coinName(base),
    icon: UnfoldVertical,
    run: () => showPriceRange(bot, { base }),
  }));
  const [firstEntry, ...otherEntries] = entries;
  if (firstEntry && !otherEntries.length) firstEntry.run();
  else showActions($st('bot_grid_confirm_range'), entries);
};

const startRound: ActionHandler = (bot) => void openRound(bot);

export const martingaleActions = (bot: BotOf<'martingale' | 'futures_martingale'>): Actions => {
  return [
    ...(bot.exchangeMTGFuturesOrder?.isWaitingForUser
      ? [{ key: 'openRound', title: $st('bot_round_open'), icon: Play, run: startRound }]
      : []),
    ...moneyActions(bot),
    ...percentStops(bot),
    // The range of futures martingales can't be changed.
    ...(bot.orderType === 'martingale'
      ? [
          {
            key: 'priceRange',
            title: $st('bot_grid_confirm_range'),
            icon: UnfoldVertical,
            run: choosePriceRange,
          },
        ]
      : []),
  ];
};

/** Actions of recurring purchases. Bots of the older type `aip` have none. */
export const planActions = (bot: ExchangeOrder): Actions =>
  changeablePurchasesOf(bot).size
    ? [
        { key: 'plan', title: $st('bot_plan_title'), icon: CalendarClock, run: showPlan },
        { ...add(addMoney), title: $st('bot_buy_once') },
      ]
    : [];

/** Actions of smart trades and trailing take-profits, while they have coins to sell. */
export const tradeActions = (bot: ExchangeOrder): Actions =>
  coinsToSell(bot) > 0
    ? [{ key: 'sellNow', title: $st('bot_sell_now'), icon: HandCoins, run: showSellNow }]
    : [];

/** Kinds that can be copied by followers. */
const strategies: readonly FormKey[] = ['grid_v5', 'martingale_single', 'smart_rebalance_multi_coins'];

const startStrategy: ActionHandler = ({ id, orderType }) =>
  showActions(
    $st('lead_strategy'),
    strategies.flatMap((botType) => {
      const kind = findBotKind(botType);
      if (!kind) return [];
      // `copyBot`: the lead trader's bot, which the new one will belong to.
      const run = () => navigate('CreateBotDetails', { botType, copyBot: { id, orderType } });
      return [{ key: botType, title: $st(kind.title), icon: kind.icon, run }];
    }),
  );

/** Lead traders start strategies for their followers, while followers can set stops for their copy. Both can add and take out money. */
export const copyActions = (bot: ExchangeOrder): Actions => [
  ...(isFollow(bot)
    ? []
    : [{ key: 'strategy', title: $st('lead_strategy'), icon: Workflow, run: startStrategy }]),
  ...moneyActions(bot),
  ...(isFollow(bot)
    ? stops(
        (latest) => showCopyStop(latest, { side: 'takeProfit' }),
        (latest) => showCopyStop(latest, { side: 'stopLoss' }),
      )
    : []),
];

export const groupActions = (): Actions => [
  {
    key: 'bots',
    title: $st('bot_group_bots'),
    icon: List,
    run: ({ id }) => navigate('BotGroupPage', { groupId: id }),
  },
  { key: 'members', title: $st('bot_group_change'), icon: FolderPen, run: showBotGroup },
  {
    key: 'dissolve',
    title: $st('bot_group_dissolve'),
    icon: Ungroup,
    run: async (group) => {
      // Closes the page of the group, which has nothing left to show. A list on the home page stays open: `leave` never closes that
      // page.
      const page = currentForm();
      if ((await dissolveGroup(group)).status === 'accepted') page.leave();
    },
  },
];
