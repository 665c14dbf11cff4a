import { switchMap } from 'rxjs';
import { hedgeTradeInfoOf, type TradeInfo, tradeInfoOf } from '@/bot/futuresGrid/tradeInfo';
import { martingaleTradeInfoOf } from '@/bot/martingale/checkCreation';
import type { PublishedBot } from '@/bot/published/publishedBot';
import type { ServerQuery } from '@/network/query/cache';
import { debounceQuery } from '@/network/query/debounceQuery';
import { copiedSettingsKey } from './isStillAsDisplayed';
import { creationParametersOf } from './orderActions';

/** Returns the request for the liquidation prices, which differs by type of bot. */
const tradeInfoFor = (order: PublishedBot['order']) => {
  if (order.exchangeMTGFuturesOrder) return martingaleTradeInfoOf;
  return order.exchangeGridV4FuturesHedgeGridOrder ? hedgeTradeInfoOf : tradeInfoOf;
};

/**
 * Liquidation prices of a copied futures bot with this investment. `price` is the current one. Like the leader's
 * settings, it is only part of the key, so that a change causes a new request.
 */
export const copyTradeInfo = (
  bot: Pick<PublishedBot, 'id' | 'type' | 'order'>,
  { amount, price }: { amount: string; price?: string },
): ServerQuery<TradeInfo> => ({
  key: ['copyRisk', bot.type, bot.id, amount, price, copiedSettingsKey(bot.order)],
  queryFn: debounceQuery(() => creationParametersOf(bot, amount).pipe(switchMap(tradeInfoFor(bot.order)))),
});
