import { areSettingsHidden, publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { withTimeout } from '@/network/withTimeout';

const notShared = '40000300';
const waitLimit = 4000;

/**
 * Whether the settings of a bot are hidden from others. Reads the public record, as requesting the terms would create a public
 * link. True if the request fails, to be safe.
 */
export const isSecretBot = async (bot: ExchangeOrder): Promise<boolean> => {
  if (areSettingsHidden(bot)) return true;
  try {
    const shown = await withTimeout(
      queries.fetch(publishedOrder({ id: bot.id, type: bot.orderType })),
      waitLimit,
    );
    return shown !== undefined && areSettingsHidden(shown);
  } catch (error) {
    return errorCodeOf(error) !== notShared;
  }
};
