import { navigate } from '@/base/route/navigation';
import type { CopyStopSide } from '@/bot/change/copyStops';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { botSheet } from '../pieces/openBotSheet';

// What a person can do to a running bot beside the sheets of running grids. Each sheet's code comes with the first tap.

/** The money of kinds that take more, or give some back, while they run. */
export const showMoney = botSheet<{ direction: 'in' | 'out'; of?: 'margin' | 'profit' }>(
  () => import('./MoneySheet'),
  460,
);
/** A gain or a loss at which a martingale ends. */
export const showStopPercent = botSheet<{ side: 'takeProfit' | 'stopLoss' }>(
  () => import('./StopPercent'),
  440,
);
/** What a copy may gain or lose, set by its user. */
export const showCopyStop = botSheet<{ side: CopyStopSide }>(() => import('./CopyStop'), 400);
/** Between which prices a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(() => import('./PriceRange'), 420);

/** The coins of a rebalanced basket, their shares and its rule. */
export const showBasket = botSheet(() => import('./basket/BasketSheet'), '85%');
/** Its rule alone. */
export const showRule = botSheet(() => import('./basket/RuleSheet'), 600);
export const showSlippage = botSheet(() => import('./basket/SlippageSheet'), 520);
/** How often a recurring plan buys, for how much, and up to which price. */
export const showPlan = botSheet(() => import('./PlanSheet'), 560);
/** Lets the range of a spot grid go up with the price. */
export const showTrailing = botSheet(() => import('./TrailingSheet'), 460);
/** Has a grid begin that holds back because of the price. */
export const showQuicken = botSheet(() => import('./QuickenSheet'), 420);

export const showRename = (bot: ExchangeOrder) => openLazySheet(() => import('./RenameSheet'), { bot }, 280);
export const showNote = ({ id, orderType, note }: ExchangeOrder) =>
  navigate('BotOrderNote', { orderId: id, orderType, note });

/** Opens the choice of bots that are closed in one go. */
export const showCloseSeveral = () =>
  openLazySheet(() => import('./close/CloseSeveral'), {}, '85%', { enableContentPanningGesture: false });
