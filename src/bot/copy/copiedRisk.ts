import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { priceText } from '@/bot/card/figureTexts';
import type { Summary } from '@/bot/create/summary';
import { displayedLiquidation, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn, liquidationLimits } from '@/bot/futuresGrid/liquidationText';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { riskNotes } from '@/bot/futuresGrid/riskNotes';
import { stopLossPrices, stopTextsOfGrid, wholeBotStops } from '@/bot/futuresGrid/stopTexts';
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

/** Risks of a copied futures martingale. */
const copiedMartingaleRisk = ({ order }: PublishedBot, { price, tradeInfo }: CopyStart): CopiedRisk => {
  const { base, quote } = order;
  // A martingale has a single liquidation price, which is in both fields.
  const liquidation = toLiquidationPrice(tradeInfo?.estimate_liquidation_price_down);
  const stops = wholeBotStops(order);
  const { takeProfit, stopLoss } = stopTextsOfGrid(stops);
  const leverage = toOptionalText(botData(order).leverage);
  return {
    rows: [
      { about: 'leverage', title: $st('bot_leverage_title'), value: leverage && `${$num(leverage)}x` },
      {
        about: 'liquidation',
        title: $st('futures_grid_liquidation'),
        value: liquidationIn(SymbolDataProvider.getSymbol(base, quote), liquidation, $num),
      },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    notes: [],
    risk: {
      coin: coinName(base),
      liquidation: [liquidation],
      // Hidden settings can include a stop-loss.
      stopLoss:
        stopLoss || !hasVisibleSettings(order)
          ? { prices: stopLossPrices(stops), text: stopLoss || undefined }
          : undefined,
    },
    startPrice: price,
  };
};

/** Whether the copy can have a stop-loss. `stopLoss`: text of the one that closes the whole copy, or "". */
const canHaveStopLoss = (
  { order }: PublishedBot,
  grids: readonly FuturesGridOrder[],
  stopLoss: string,
): boolean => {
  // Hidden settings can include one.
  if (!hasVisibleSettings(order)) return true;
  if (stopLoss) return true;
  // Each grid of a hedge can have its own stop-loss instead. A single grid can have one that `stopLoss` lacks: an amount that can't be
  // converted for the copy, as the leader's investment is unknown.
  return grids.every((grid) => Boolean(stopTextsOfGrid(grid).stopLoss));
};

/**
 * Risks of a copied futures grid, or of a hedge: `grid` is then its first one, as both trade the same pair. `trend`: its displayed
 * direction, which says whether rising or falling prices can liquidate it.
 */
const copiedGridRisk = (
  bot: PublishedBot,
  grid: FuturesGridOrder,
  trend: FuturesGridOrder['trendForUI'],
  { price, tradeInfo }: CopyStart,
): CopiedRisk => {
  const grids = futuresGridsToCopy(bot);
  const stops = wholeBotStops(bot.order);
  const { takeProfit, stopLoss } = stopTextsOfGrid(stops);
  const prices = displayedLiquidation(
    grid,
    tradeInfo?.estimate_liquidation_price_up ?? '',
    tradeInfo?.estimate_liquidation_price_down ?? '',
  );
  // The grids of a hedge can have different ones.
  const leverages = [...new Set(grids.map(({ leverage }) => `${$num(leverage)}x`))];
  const riskOfLiquidation = (): Summary['risk'] => ({
    coin: coinName(displayedPairOf(bot.order.base, bot.order.quote, grid.mode).base),
    liquidation: liquidationsFor(trend, prices),
    stopLoss: canHaveStopLoss(bot, grids, stopLoss)
      ? { prices: [stops, ...grids].flatMap(stopLossPrices), text: stopLoss }
      : undefined,
  });
  return {
    rows: [
      { about: 'leverage', title: $st('bot_leverage_title'), value: leverages.join(' / ') },
      {
        about: 'liquidation',
        title: $st('futures_grid_liquidation'),
        value: liquidationLimits(trend, (side) => liquidationIn(grid.symbolForUI, prices[side], $num)),
      },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    notes: [],
    // Grids that sell short only coins that they also hold can't be liquidated.
    risk: isCoveredByCoins(grid) ? undefined : riskOfLiquidation(),
    startPrice: parseRealPriceToDisplay(price, grid.symbolForUI?.precision ?? 2, grid.mode),
  };
};

/** Risks of a copied futures bot, shown as for one of the user's own. Empty for other bots. */
export const copiedRisk = (bot: PublishedBot, start: CopyStart): CopiedRisk => {
  const { exchangeMTGFuturesOrder: martingale, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot.order;
  if (martingale) return copiedMartingaleRisk(bot, start);
  const [grid] = futuresGridsToCopy(bot);
  if (!hedge) return grid ? copiedGridRisk(bot, grid, grid.trendForUI, start) : { rows: [], notes: [] };
  // If the leader hides the grids of a hedge, their liquidation prices are unknown, and they can have a stop-loss.
  if (!grid) return { rows: [], notes: riskNotes({ hasStopLoss: true }) };
  // Like neutral grids, hedges can be liquidated in both directions.
  const risk = copiedGridRisk(bot, grid, GridFuturesTrend.no_trend, start);
  return { ...risk, rows: [...hedgeRows(bot.order), ...risk.rows] };
};
