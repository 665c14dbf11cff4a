import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { isAwaitingTrigger } from '@/bot/card/botState';
import type { CardFields } from '@/bot/card/cardFields';
import { amountFigure, percentText, priceFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { yearlyGrid } from '@/bot/card/yearlyFigures';
import { GFOrderField } from '@/bot/futuresGrid/fieldTexts';
import { liquidationPrices, compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import { isFullyHedgingByOrder, isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';

/** Current price as displayed: 1 ÷ price for coin-margined pairs. */
export const displayedLatestPrice = ({ latestPrice: currentPrice, symbolForUI, mode }: FuturesGridOrder) =>
  Number(parsePriceForMode(currentPrice, symbolForUI ?? { precision: 2 }, mode));

/** Distance from the current price to the liquidation prices in percent. Neutral grids have two of them. */
const distanceText = (grid: FuturesGridOrder): string => {
  // The debt of a hedged grid never exceeds its coins, so it can't be liquidated.
  if (isCoveredByCoins(grid)) return unknownText;
  const currentPrice = displayedLatestPrice(grid);
  if (!currentPrice) return unknownText;
  const distances = liquidationPrices(grid).map((liquidation) =>
    percentText((liquidation / currentPrice - 1) * 100),
  );
  return distances.join(' / ') || unknownText;
};

/** Optional fields on the cards of futures grids. The card itself shows the note. A missing field is a compile error. */
const optionalFigures: Record<
  Exclude<keyof CardFields, 'note'>,
  (bot: ExchangeOrder, grid: FuturesGridOrder) => Figure[]
> = {
  startPrice: (bot, grid) => [
    isAwaitingTrigger(bot)
      ? {
          ...priceFigure(
            $st('bot_grid_confirm_trigger'),
            Number(grid.conditionForUI),
            grid.symbolForUI ?? bot,
          ),
          // Cards with tips hide this figure, as the tip contains the price.
          about: 'trigger',
        }
      : priceFigure($st('card_field_start_price'), Number(grid.initPriceForUI), grid.symbolForUI ?? bot),
  ],
  liqPrice: (bot, grid) => [
    textFigure($st('bot_card_liquidation'), bot.isRunning ? compactLiquidationText(grid) : undefined),
  ],
  liqPriceOffsets: (bot, grid) => [
    textFigure($st('bot_card_to_liquidation'), bot.isRunning ? distanceText(grid) : undefined),
  ],
  extraMargin: ({ quote }, grid) => [
    amountFigure($st('grid_futures_dynamic_margin'), grid.extra_margin, quote),
  ],
  avgPrice: (bot) => [
    textFigure($st('word_average_price'), GFOrderField.getAvgPriceDisplay({ exchangeOrder: bot, $num })),
  ],
  breakevenPoint: (bot) => [
    textFigure(
      $st('card_field_breakeven'),
      GFOrderField.getBreakevenPointDisplay({ exchangeOrder: bot, $num }),
    ),
  ],
  TPOrSL: (bot) => {
    const { takeProfit, stopLoss } = GFOrderField.getTPOrSLDisplayInfo({ exchangeOrder: bot, $num });
    return [textFigure($st('trade_take_profit'), takeProfit), textFigure($st('trade_stop_loss'), stopLoss)];
  },
  // An ended bot can have planned changes that were never made.
  triggeredAddOrReduce: (bot) => {
    if (!bot.isRunning) return [];
    const { title, value } = GFOrderField.getTriggeredAddOrReduceDisplayInfo({
      exchangeOrder: bot,
      $num,
    });
    return [textFigure(title, value)];
  },
  triggeredPaused: (bot) => {
    if (!bot.isRunning) return [];
    const { value } = GFOrderField.getTriggeredPausedDisplayInfo({ exchangeOrder: bot, $num });
    return [textFigure($st('card_field_pauses'), value)];
  },
  totalArbitrages: (_bot, grid) => [textFigure($st('bot_card_trades'), $num(grid.trx_history))],
};

const fieldNames = Object.keys(optionalFigures) as (keyof typeof optionalFigures)[];

/** The chosen fields, or all if `selectedFields` is undefined. */
export const figuresOfFields = (
  bot: ExchangeOrder,
  grid: FuturesGridOrder,
  selectedFields?: CardFields,
): Figure[] =>
  fieldNames.flatMap((name) => (selectedFields?.[name] === false ? [] : optionalFigures[name](bot, grid)));

type Cost = Pick<FuturesGridOrder, 'totalCost' | 'extra_margin'>;
type GridReturn = Cost & Pick<FuturesGridOrder, 'grid_profit_percentage'>;

/**
 * What the user has paid into a grid or hedge: its investment, and margin that was added. It can't lose more than both, so the
 * displayed yearly loss ends there, too.
 */
export const costsOf = ({ totalCost, extra_margin: extraMargin }: Cost) => ({ totalCost, extraMargin });

/** Yearly rate of the trades of a grid or hedge. Empty for fully hedged grids, which never trade. */
export const yearlyGridRate = (
  bot: ExchangeOrder,
  { grid_profit_percentage: percent, ...cost }: GridReturn,
): Figure[] => (isFullyHedgingByOrder(bot) ? [] : [yearlyGrid(bot, percent, costsOf(cost))]);
