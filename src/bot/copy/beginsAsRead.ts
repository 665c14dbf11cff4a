import { gridOf } from '@/bot/card/faces/spotGrids';
import { botData } from '@/bot/card/life';
import { purchasesOf } from '@/bot/change/adjust/recurringPlan';
import { stopTexts } from '@/bot/futuresGrid/stopTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasFallen } from '@/earn/money/asShown';
import { figureOf } from '@/network/answer/fields';

/** What a copy takes over from its leader, and its last sheet tells or reckons with. */
const takenOver = (order: ExchangeOrder): string => {
  const grid = order.exchangeGridV4FuturesOrder;
  const spot = gridOf(order);
  return JSON.stringify([
    spot && [spot.stop, spot.trailing],
    grid && [grid.leverage, grid.trend, grid.high, grid.low, grid.number, stopTexts(grid)],
    ...purchasesOf(order),
  ]);
};

/** What a lending bot pays moves by itself: only a good part less is news. */
const paysAsRead = (latest: ExchangeOrder, read: ExchangeOrder): boolean =>
  read.exchangeBitfinexCertificateOrder === undefined ||
  !hasFallen(figureOf(botData(latest).current_apy), figureOf(botData(read).current_apy));

/** Whether a copy would still begin as its user has read: leaders can set their bots otherwise at any time. */
export const beginsAsRead = (latest: ExchangeOrder, read: ExchangeOrder): boolean =>
  takenOver(latest) === takenOver(read) && paysAsRead(latest, read);
