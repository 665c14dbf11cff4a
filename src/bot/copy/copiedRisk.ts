import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { priceText } from '@/bot/card/figureTexts';
import type { Risk } from '@/bot/create/risk';
import type { Summary } from '@/bot/create/summary';
import { displayedLiquidation, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn, liquidationLimits } from '@/bot/futuresGrid/liquidationText';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { riskNotes } from '@/bot/futuresGrid/riskNotes';
import { stopLossPrices, stopTextsOfBot, stopTextsOfGrid, wholeBotStops } from '@/bot/futuresGrid/stopTexts';
import type { TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { displayedPairOf } from '@/bot/read/displayedPair';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { coinName } from '@/market/pair/coinName';
import { toOptionalText } from '@/network/answer/fields';
import { futuresGridsToCopy } from './copiedGrid';

// The part of the confirmation sheet that shows the risks of copying a published futures bot: leverage, liquidation price and
// stops. A hedge is a bot with two grids, one long and one short.

/** Conditions under which a copy would start now. That is also possible if the leader's bot waits for its trigger price. */
export interface CopyStart {
  /** Latest price of the pair. */
  price?: string;
  /** Liquidation prices of a futures bot. */
  tradeInfo?: TradeInfo;
}

/** Ranges of the two grids of a copied hedge, and the stops that close only one of them. */
const hedgeRows = (order: ExchangeOrder): Summary['rows'] =>
  hedgeSides.flatMap((side): Summary['rows'] => {
    const grid = order.exchangeGridV4FuturesHedgeGridOrder?.[side];
    if (!grid) return [];
    const name = $st(hedgeSideNames[side]);
    const { takeProfit, stopLoss } = stopTextsOfGrid(grid);
    const limits = [grid.low, grid.high].map((limit) => priceText(limit, order));
    return [
      {
        title: $st(side === 'long' ? 'bot_card_long_range' : 'bot_card_short_range'),
        value: `${limits.join(' – ')} ${coinName(order.quote)}`,
      },
      // Amounts are omitted: those of a copy differ, as its investment does.
      {
        title: `${name} · ${$st('trade_take_profit')}`,
        value: isPriceStop(grid.profit_stop_type) ? takeProfit : undefined,
      },
      {
        title: `${name} · ${$st('trade_stop_loss')}`,
        value: isPriceStop(grid.loss_stop_type) ? stopLoss : undefined,
      },
    ];
  });

type CopiedRisk = Required<Pick<Summary, 'rows' | 'notes'>> & Pick<Summary, 'startPrice' | 'risk'>;

/** Whether a copy can have a stop-loss for all of its grids although there is no text for one of the whole bot. */
const canHaveStopLossWithoutText = (order: ExchangeOrder, grids: readonly FuturesGridOrder[]): boolean => {
  // The leader's hidden settings can include one.
  if (!hasVisibleSettings(order)) return true;
  // Each grid of a hedge can have its own. A single grid can have an amount as its stop-loss, which can't be converted for the copy if
  // the leader's investment is unknown.
  return grids.length > 0 && grids.every((grid) => stopTextsOfGrid(grid).stopLoss);
};

/** Stop-losses of a copy and its `grids`. Undefined if a grid certainly has none, which the confirmation warns about. */
const stopLossOfCopy = (order: ExchangeOrder, grids: readonly FuturesGridOrder[]): Risk['stopLoss'] => {
  const stops = wholeBotStops(order);
  const text = stopTextsOfGrid(stops).stopLoss || undefined;
  if (!text && !canHaveStopLossWithoutText(order, grids)) return undefined;
  return { prices: [stops, ...grids].flatMap(stopLossPrices), text };
};

const stopRows = (order: ExchangeOrder): Summary['rows'] => {
  const { takeProfit, stopLoss } = stopTextsOfBot(order);
  return [
    { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
    { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
  ];
};

/** Risks of a copied futures martingale. */
const copiedMartingaleRisk = ({ order }: PublishedBot, { price, tradeInfo }: CopyStart): CopiedRisk => {
  const { base, quote } = order;
  // A martingale has a single liquidation price, which is in both fields.
  const liquidation = toLiquidationPrice(tradeInfo?.estimate_liquidation_price_down);
  const leverage = toOptionalText(botData(order).leverage);
  return {
    rows: [
      { about: 'leverage', title: $st('bot_leverage_title'), value: leverage && `${$num(leverage)}x` },
      {
        about: 'liquidation',
        title: $st('futures_grid_liquidation'),
        value: liquidationIn(SymbolDataProvider.getSymbol(base, quote), liquidation, $num),
      },
      ...stopRows(order),
    ],
    notes: [],
    risk: { coin: coinName(base), liquidation: [liquidation], stopLoss: stopLossOfCopy(order, []) },
    startPrice: price,
  };
};

/** Risks of a copied futures grid or hedge. `grids`: one, or the two of the hedge, which trade the same pair. */
const copiedGridRisk = (
  { order }: PublishedBot,
  grids: readonly [FuturesGridOrder, ...FuturesGridOrder[]],
  { price, tradeInfo }: CopyStart,
): CopiedRisk => {
  const [firstGrid] = grids;
  const { mode, symbolForUI } = firstGrid;
  const isHedge = order.exchangeGridV4FuturesHedgeGridOrder !== undefined;
  // Like neutral grids, hedges can be liquidated by rising and by falling prices.
  const trend = isHedge ? GridFuturesTrend.no_trend : firstGrid.trendForUI;
  const liquidation = displayedLiquidation(
    firstGrid,
    tradeInfo?.estimate_liquidation_price_up ?? '',
    tradeInfo?.estimate_liquidation_price_down ?? '',
  );
  // The grids of a hedge can have different ones.
  const leverages = [...new Set(grids.map(({ leverage }) => `${$num(leverage)}x`))];
  return {
    rows: [
      { about: 'leverage', title: $st('bot_leverage_title'), value: leverages.join(' / ') },
      {
        about: 'liquidation',
        title: $st('futures_grid_liquidation'),
        value: liquidationLimits(trend, (side) => liquidationIn(symbolForUI, liquidation[side], $num)),
      },
      ...stopRows(order),
    ],
    notes: [],
    // Grids that sell short only coins that they also hold can't be liquidated.
    risk: isCoveredByCoins(firstGrid)
      ? undefined
      : {
          coin: coinName(displayedPairOf(order.base, order.quote, mode).base),
          liquidation: liquidationsFor(trend, liquidation),
          stopLoss: stopLossOfCopy(order, grids),
        },
    startPrice: parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode),
  };
};

/** Risks of a copied futures bot, shown as for one of the user's own. Empty for other bots. */
export const copiedRisk = (bot: PublishedBot, start: CopyStart): CopiedRisk => {
  const { exchangeMTGFuturesOrder: martingale, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot.order;
  if (martingale) return copiedMartingaleRisk(bot, start);
  const [firstGrid, ...otherGrids] = futuresGridsToCopy(bot);
  if (firstGrid) {
    const risk = copiedGridRisk(bot, [firstGrid, ...otherGrids], start);
    return hedge ? { ...risk, rows: [...hedgeRows(bot.order), ...risk.rows] } : risk;
  }
  // If the leader hides the grids of a hedge, their liquidation prices are unknown, and they can have a stop-loss.
  return { rows: [], notes: hedge ? riskNotes({ hasStopLoss: true }) : [] };
};
