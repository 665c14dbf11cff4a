import type { PercentStops } from '@/bot/change/percentStops';
import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { botSheet, futuresGridSheet } from '../running/pieces/openBotSheet';

// What a person can do to a running bot beside the sheets of running grids. Each sheet's code comes with the first tap.

/** The money of kinds that take more, or give some back, while they run. */
export const showMoney = botSheet<{ direction: 'in' | 'out' }>(() => import('./MoneySheet'), 460);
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
