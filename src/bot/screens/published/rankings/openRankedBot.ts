import { navigate } from '@/base/route/navigation';
import type { BotReference } from '@/bot/published/publishedBot';
import type { RecentBot } from '@/bot/published/rankings/recentRanking';
import { findBotKind } from '@/bot/screens/create/botKinds';

export const openPublished = ({ id, type }: BotReference) =>
  navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type });

/** Opens the form with the settings of a grid; other kinds open their public page. `from` is for analytics. */
export const openWithSameSettings = (
  bot: BotReference & Partial<Pick<RecentBot, 'gain' | 'period'>>,
  from = 'ranking',
) => {
  // In links, `rota` is the return as a fraction. It is only shown together with its period, which some rankings don't have.
  const { id: hmOrderId, type: hmOrderType, gain: rota, period: rota_period } = bot;
  const params = { hmOrderId, hmOrderType, from, ...(rota_period && { rota, rota_period }) };
  const form = findBotKind(bot.type)?.key;
  if (form === 'grid_v5') navigate('GridRatioRankGridV4Page', params);
  else if (form === 'future_grid_v4') navigate('GridRatioRankCreatePage', params);
  else openPublished(bot);
};
