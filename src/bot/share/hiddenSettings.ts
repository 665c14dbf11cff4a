import { areSettingsHidden, publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { codeOf } from '@/network/request/codeOf';
import { withTimeout } from '@/network/withTimeout';

const notShared = '40000300';
const waitLimit = 4000;

/**
 * Whether others may not see how a bot is set: its leader hides that, or its owner. What everybody can read tells it; to ask
 * on which terms it is shared would share it. Where nobody knows, it is kept.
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
    return codeOf(error) !== notShared;
  }
};
