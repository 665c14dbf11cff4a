import { navigate } from '@/base/route/navigation';
import type { Named } from '@/bot/published/publishedBot';
import { findBotKind } from '../../create/botKinds';

export const openPublished = ({ id, type }: Named) =>
  navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type });

/** Grids can be started as they stand, with an amount of one's own; other bots are looked at first. */
export const openReadyMade = (bot: Named, from = 'ranking') => {
  const asked = { hmOrderId: bot.id, hmOrderType: bot.type, from };
  const form = findBotKind(bot.type)?.key;
  if (form === 'grid_v5') navigate('GridRatioRankGridV4Page', asked);
  else if (form === 'future_grid_v4') navigate('GridRatioRankCreatePage', asked);
  else openPublished(bot);
};
