import { botData } from '@/bot/card/botState';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { stopTextsOfBot } from '@/bot/futuresGrid/stopTexts';
import { futuresMartingaleFormValues, martingaleFormValues } from '@/bot/martingale/fromOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasMovingRange } from '@/bot/read/gridFields';
import { gridOf } from '@/bot/read/gridOf';
import { heldCoins } from '@/bot/read/heldCoins';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ruleOf } from '@/bot/rebalance/rule';
import { hasRateDropped } from '@/earn/money/displayedTerms';
import { toNumberOrNaN, toNumberOrZero } from '@/network/answer/fields';

type Grid = Pick<GridOrder, 'trend' | 'low' | 'high' | 'number' | 'gridType' | 'leverage'>;
const rangeSettingsOf = ({ trend, low, high, number, gridType, leverage }: Grid, isMoving: boolean) => [
  trend,
  // A moving range follows the price by itself.
  ...(isMoving ? [] : [low, high]),
  number,
  gridType,
  leverage,
];

/** Numeric fields in the records of several bot types. Missing ones count as 0. */
const commonSettings = ['profit_per_grid', 'slippage', 'moving_trailing_up_param', 'price_diff_limit'];

/** Settings of the leader's bot that a copy uses, and that were shown to the user, as one text for comparisons. */
export const copiedSettingsKey = (order: ExchangeOrder): string => {
  const data = botData(order);
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  const basket = order.exchangeSROrder;
  const grids = [gridOf(order), futures, hedge?.long, hedge?.short].filter((grid) => grid !== undefined);
  // Futures martingales also have the record `exchangeMTGOrder`.
  const martingaleSettingsOf = order.exchangeMTGFuturesOrder
    ? futuresMartingaleFormValues
    : martingaleFormValues;
  return JSON.stringify([
    // The start price only matters until the grid has started.
    grids.map((grid) => [
      rangeSettingsOf(grid, hasMovingRange(data)),
      grid.isConditionAndNotTriggered && grid.condition,
    ]),
    stopTextsOfBot(order),
    coinsAfterStopOf(order),
    order.exchangeMTGOrder && martingaleSettingsOf(data),
    basket && [heldCoins(basket).map(({ base, percent }) => [base, percent]), ruleOf(basket)],
    percentStopsOf(order),
    ...changeablePurchasesOf(order),
    commonSettings.map((name) => toNumberOrZero(data[name])),
  ]);
};

/** The rate of a lending bot (`exchangeBitfinexCertificateOrder`) changes constantly. Only a considerable drop matters. */
const isRateAcceptable = (latest: ExchangeOrder, displayed: ExchangeOrder): boolean =>
  displayed.exchangeBitfinexCertificateOrder === undefined ||
  !hasRateDropped(toNumberOrNaN(botData(latest).current_apy), toNumberOrNaN(botData(displayed).current_apy));

/** Whether a copy would still start with the displayed settings. Leaders can change or close their bots at any time. */
export const isStillAsDisplayed = (latest: ExchangeOrder, displayed: ExchangeOrder): boolean =>
  latest.isRunning === displayed.isRunning &&
  copiedSettingsKey(latest) === copiedSettingsKey(displayed) &&
  isRateAcceptable(latest, displayed);
