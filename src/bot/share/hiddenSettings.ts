import { hidesSettings, publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { queries } from '@/network/query/queries';
import { codeOf } from '@/network/request/codeOf';
import { withinTime } from '@/network/withinTime';

const notShared = '40000300';
const patience = 4000;

/**
 * Whether others may not see how a bot is set: its leader hides that, or its owner. What everybody can read tells it; to ask
 * on which terms it is shared would share it. Where nobody knows, it is kept.
 */
export const isSecretBot = async (bot: ExchangeOrder): Promise<boolean> => {
  if (hidesSettings(bot)) return true;
  try {
    const shown = await withinTime(
      queries.fetch(publishedOrder({ id: bot.id, type: bot.orderType })),
      patience,
    );
    return shown !== undefined && hidesSettings(shown);
  } catch (error) {
    return codeOf(error) !== notShared;
  }
};
