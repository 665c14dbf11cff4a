import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { blockReasonOf, blockReasons, type BotAction } from '@/earn/dual/bot/botActions';
import { closeDualBot, resumeDualBot } from '@/earn/dual/bot/endDualBot';
import { dualInvestmentEvents } from '@/earn/dual/dualInvestmentEvents';
import { refreshDual } from '@/earn/dual/refreshDual';
import { strategies } from '@/earn/dual/strategies/strategies';
import { startStrategy } from '@/earn/screens/dual/create/openers';
import { dualBotPoster } from '@/earn/share/dualPosters';
import { now } from '@/network/clock/now';
import { openPoster } from '@/share/openPoster';

type ActionHandler = (bot: DualAutoBotOrder) => unknown;

const openTransfer =
  (direction: 'in' | 'out'): ActionHandler =>
  (bot) =>
    openLazySheet(() => import('./DCTransferAction'), { direction, bot });

const writeNote: ActionHandler = ({ hm_order_id: orderId, hm_order_type, note }) =>
  navigate('BotOrderNote', {
    orderId,
    orderType: ExchangeOrderType.dual_auto,
    note,
    modifyNote: (id, text) => DCAutoApi.modifyOrderNote(id, hm_order_type, text),
    onSuccess: refreshDual,
  });

/** Cancels a pending close. If the investment has already ended, a new one starts, so the user is asked first. */
const resume: ActionHandler = (bot) => {
  if (now() < (bot.current_invest?.expire_time ?? 0)) return resumeDualBot(bot);
  return AlertOb({
    title: $st('grid_detail_recover'),
    content: $st('re_invest_resume_confirm_content'),
    okText: $st('grid_detail_recover'),
  }).subscribe((isConfirmed) => {
    if (isConfirmed) void resumeDualBot(bot);
  });
};

const actionHandlers: Readonly<Record<BotAction, ActionHandler>> = {
  again: (bot) => startStrategy({ from: bot }),
  resume,
  addPosition: openTransfer('in'),
  reducePosition: openTransfer('out'),
  adjustParam: (bot) => openLazySheet(() => import('./DCAdjustParams'), { bot }),
  // Waits for the end of the current investment, whereas `redeem` can end it early.
  close: closeDualBot,
  about: (bot) => openLazySheet(() => import('./AboutBot'), { bot }),
  modifyNote: writeNote,
  redeem: (bot) => openLazySheet(() => import('./AutoOrderRedeem'), { bot }),
  share: (bot) => {
    if (strategies[bot.sub_order_type].isCycle) dualInvestmentEvents.reportBCBotOrderListShare();
    openPoster(() => dualBotPoster(bot));
  },
  // Opens the page of the copied bot; 1 selects the tab with the user's own copies.
  leader: ({ copy_from: hmOrderId = '', hm_order_type: hmOrderType }) =>
    navigate('BotFeedDetail', { hmOrderId, hmOrderType, defaultIndex: 1 }),
};

/** Runs an action of a bot, or explains why it is blocked. */
export const startBotAction = (bot: DualAutoBotOrder, action: BotAction) => {
  const blockReason = blockReasonOf(bot, action);
  if (!blockReason) return void actionHandlers[action](bot);
  const [title, content] = blockReasons[blockReason];
  showExplanation({
    title: $st(title),
    content: $st(content),
  });
};
