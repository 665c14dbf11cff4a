import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { priceText } from '@/bot/card/figureTexts';
import type { Summary } from '@/bot/create/summary';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { coinName } from '@/market/pair/coinName';

/** The single futures grid that would be copied. Undefined for other types, and for copies of all bots of a trader. */
const gridToCopy = ({ type, order }: Pick<PublishedBot, 'type' | 'order'>) =>
  listingOf(type)?.copySource === 'trader' ? undefined : order.exchangeGridV4FuturesOrder;

/** The futures grids that would be copied: both of a hedge, unless its leader hides them. */
export const futuresGridsToCopy = (bot: Pick<PublishedBot, 'type' | 'order'>): FuturesGridOrder[] => {
  const hedge = hasVisibleSettings(bot.order) ? bot.order.exchangeGridV4FuturesHedgeGridOrder : undefined;
  return [gridToCopy(bot), hedge?.long, hedge?.short].filter((grid) => grid !== undefined);
};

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
