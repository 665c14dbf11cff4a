import { namedEvents } from '@/base/report/namedEvents';
import type { BotReference } from './publishedBot';

/** Reports a like for a post or action on a published bot. */
export const reportLike = (bot: BotReference, feed_id: string) => (is_like: boolean) =>
  namedEvents.reportOrderFeedEvent('fw_bot_click_like', bot.type, { feed_id, is_like, order_id: bot.id });
