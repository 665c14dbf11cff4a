import { areSettingsHidden, botNotPublishedCode, publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { withTimeout } from '@/network/withTimeout';

/** Milliseconds. */
const waitLimit = 4000;

/**
 * Whether the settings of a bot are hidden from others. False for bots that aren't published, and true if the request fails, to
 * be safe. Reads the public record instead of the owner's settings (`copyOfferQuery`), whose request would create a public link.
 */
export const isSecretBot = async (bot: ExchangeOrder): Promise<boolean> => {
  if (areSettingsHidden(bot)) return true;
  try {
    const publicOrder = await withTimeout(
      queries.fetch(publishedOrder({ id: bot.id, type: bot.orderType })),
      waitLimit,
    );
    return publicOrder !== undefined && areSettingsHidden(publicOrder);
  } catch (error) {
    return errorCodeOf(error) !== String(botNotPublishedCode);
  }
};
