import { gridOf } from '@/bot/card/faces/spotGrids';
import { botData } from '@/bot/card/life';
import { purchasesOf } from '@/bot/change/adjust/recurringPlan';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { stopTexts, wholeOf } from '@/bot/futuresGrid/stopTexts';
import { typedFuturesMartingale, typedMartingale } from '@/bot/martingale/fromOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ruleOf } from '@/bot/rebalance/rule';
import { hasFallen } from '@/earn/money/asShown';
import { numberOf, toNumberOrNaN } from '@/network/answer/fields';

type Grid = Pick<GridOrder, 'trend' | 'low' | 'high' | 'number' | 'gridType' | 'leverage'>;
const shapeOf = ({ trend, low, high, number, gridType, leverage }: Grid) => [
  trend,
  low,
  high,
  number,
  gridType,
  leverage,
];

/** Figures that are told of any kind that has them; none is set where they are missing. */
const furtherSettings = ['profit_per_grid', 'slippage', 'moving_trailing_up_param', 'price_diff_limit'];

/** What a copy takes over from its leader, and its page, its last sheet or its terms have told. */
export const takenOver = (order: ExchangeOrder): string => {
  const data = botData(order);
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  const basket = order.exchangeSROrder;
  const grids = [gridOf(order), futures, hedge?.long, hedge?.short].filter((grid) => grid !== undefined);
  const martingale = order.exchangeMTGFuturesOrder ? typedFuturesMartingale : typedMartingale;
  return JSON.stringify([
    grids.map((grid) => [shapeOf(grid), grid.isConditionAndNotTriggered && grid.condition]),
    stopTexts(futures ?? wholeOf(order)),
    order.exchangeMTGOrder && martingale(data),
    basket && [heldCoins(basket).map(({ base, percent }) => [base, percent]), ruleOf(basket)],
    percentStopsOf(order),
    ...purchasesOf(order),
    furtherSettings.map((name) => numberOf(data[name])),
  ]);
};

/** What a lending bot pays moves by itself: only a good part less is news. */
const paysAsRead = (latest: ExchangeOrder, read: ExchangeOrder): boolean =>
  read.exchangeBitfinexCertificateOrder === undefined ||
  !hasFallen(toNumberOrNaN(botData(latest).current_apy), toNumberOrNaN(botData(read).current_apy));

/** Whether a copy would still start as the user has read: leaders can change or close their bots at any time. */
export const beginsAsRead = (latest: ExchangeOrder, read: ExchangeOrder): boolean =>
  latest.isRunning === read.isRunning && takenOver(latest) === takenOver(read) && paysAsRead(latest, read);
