import { namedEvents } from '@/base/report/namedEvents';
import type { BotReference } from './publishedBot';

/**
 * Returns a callback that reports likes (`true`) and removed likes (`false`) to analytics. `feed_id` identifies the liked post
 * or page entry about the published bot.
 */
export const reportLike = (bot: BotReference, feed_id: string) => (is_like: boolean) =>
  namedEvents.reportOrderFeedEvent('fw_bot_click_like', bot.type, { feed_id, is_like, order_id: bot.id });
