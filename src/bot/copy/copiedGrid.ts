import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { priceText } from '@/bot/card/figureTexts';
import type { Summary } from '@/bot/create/summary';
import { displayedLiquidation, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { liquidationIn, liquidationLimits } from '@/bot/futuresGrid/liquidationText';
import { isFullyHedgingByOrder, isHedged } from '@/bot/futuresGrid/orderMode';
import { riskNotes } from '@/bot/futuresGrid/riskNotes';
import { stopTexts, stopTextsOf } from '@/bot/futuresGrid/stopTexts';
import type { TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { gridOf } from '@/bot/read/gridOf';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { coinName } from '@/market/pair/coinName';

/** Conditions under which a copy would start now. That is also possible if the leader's bot waits for its trigger price. */
export interface CopyStart {
  /** Latest price of the pair. */
  price?: string;
  /** Liquidation prices of a futures grid. */
  risk?: TradeInfo;
}

/** The futures grid that would be copied. Undefined for other types, and for copies of all bots of a trader. */
export const gridToCopy = ({ type, order }: Pick<PublishedBot, 'type' | 'order'>) =>
  listingOf(type)?.copySource === 'trader' ? undefined : order.exchangeGridV4FuturesOrder;

/** Range and number of grids, which the leader can have changed recently. Empty if hidden. */
export const copiedRange = (bot: Pick<PublishedBot, 'type' | 'order'>): Summary['rows'] => {
  const { order } = bot;
  const futures = gridToCopy(bot);
  const grid = futures ?? gridOf(order);
  // Fully hedged grids never trade, so their range has no meaning.
  if (!grid || !hasVisibleSettings(order) || isFullyHedgingByOrder(order)) return [];
  // `…ForUI` is the displayed pair and range, which are inverted for coin-margined grids.
  const pair = futures ? (futures.symbolForUI ?? order) : order;
  const [low, high] = [futures?.lowForUI ?? grid.low, futures?.highForUI ?? grid.high];
  const rangeLimits = [low, high].filter(isPositive).map((limit) => priceText(limit, pair));
  // Infinity grids only have a lower limit.
  const hasNoUpperLimit = rangeLimits.length === 1;
  return [
    {
      // `RowTopic` explains these ids, by which the bot's page finds the action for changing a setting.
      about: hasNoUpperLimit ? undefined : 'range',
      title: $st(hasNoUpperLimit ? 'bot_card_low' : 'bot_grid_confirm_range'),
      value: `${rangeLimits.join(' – ')} ${coinName(pair.quote)}`,
    },
    { title: $st('bot_grid_confirm_count'), value: isPositive(grid.number) ? $num(grid.number) : undefined },
  ];
};

/** Risks of a copied futures grid, shown as for a grid of the user's own. */
export const copiedGridRisk = (
  bot: PublishedBot,
  { price, risk }: CopyStart,
): Required<Pick<Summary, 'rows' | 'notes'>> & Pick<Summary, 'startsAt'> => {
  const grid = gridToCopy(bot);
  if (!grid) return { rows: [], notes: [] };
  const { takeProfit, stopLoss } = stopTextsOf(bot.order);
  // Hidden settings can include a stop-loss. One that can't be converted, as the leader's investment is unknown, still exists.
  const hasStopLoss = !hasVisibleSettings(bot.order) || Boolean(stopTexts(grid).stopLoss);
  const prices = displayedLiquidation(
    grid,
    risk?.estimate_liquidation_price_up ?? '',
    risk?.estimate_liquidation_price_down ?? '',
  );
  return {
    rows: [
      { about: 'leverage', title: $st('bot_leverage_title'), value: `${$num(grid.leverage)}x` },
      {
        title: $st('futures_grid_liquidation'),
        value: liquidationLimits(grid.trendForUI, (side) =>
          liquidationIn(grid.symbolForUI, prices[side], $num),
        ),
      },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    // Hedged grids can't be liquidated.
    notes: isHedged(grid) ? [] : riskNotes(liquidationsFor(grid.trendForUI, prices), hasStopLoss),
    startsAt: price,
  };
};
