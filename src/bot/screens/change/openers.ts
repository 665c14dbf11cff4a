import type { PercentStops } from '@/bot/change/percentStops';
import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { botSheet, futuresGridSheet } from '../running/pieces/openBotSheet';

// What a person can do to a running bot beside the sheets of running grids. Each sheet's code comes with the first tap.

/** The money of kinds that take more, or give some back, while they run. */
export const showMoney = botSheet<{ direction: 'in' | 'out'; of?: 'margin' | 'profit' }>(
  () => import('./MoneySheet'),
  460,
);
export const showHedgeMoney = botSheet<{ way: 'addMargin' | 'takeProfit' }>(
  () => import('./HedgeMoney'),
  500,
);
export const showFuturesAdd = futuresGridSheet(() => import('./FuturesAdd'), 600);
export const showFuturesReduce = futuresGridSheet(() => import('./FuturesReduce'), 640);
export const showFuturesPause = futuresGridSheet(() => import('./FuturesPause'), 540);
export const showLeverage = futuresGridSheet(() => import('./Leverage'), 460);
/** A gain or a loss at which a martingale ends. */
export const showStopPercent = botSheet<{ side: keyof PercentStops }>(() => import('./StopPercent'), 360);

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

const showWrite = (bot: ExchangeOrder, about: 'name' | 'note') => {
  const close = openSheet(
    lazySheet(() => import('./WriteSheet'), { bot, about, onDone: () => close() }),
    [280],
  );
};
export const showRename = (bot: ExchangeOrder) => showWrite(bot, 'name');
export const showNote = (bot: ExchangeOrder) => showWrite(bot, 'note');

/** Opens the choice of bots that are closed in one go. */
export const showCloseSeveral = () => {
  const close = openSheet(
    lazySheet(() => import('./CloseSeveral'), { onDone: () => close() }),
    ['85%'],
    { enableContentPanningGesture: false },
  );
};
