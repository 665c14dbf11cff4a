import { navigate } from '@/base/route/navigation';
import { createFromSeed } from '@/bot/create/seed';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { hasVisibleSettings } from '@/bot/share/sharedBot';

interface Options {
  /** How the new bot relates to the published one, for the server: "copy_trade" is a copy. */
  copyType?: string;
  /** The form opens with the field for the stop-loss. */
  opensStopLoss?: boolean;
  /** Amount that the user has entered. */
  amount?: string;
}

/**
 * For users who copy a published bot, but want to change its settings first. Returns a function that opens the form for a new bot,
 * filled in with the settings of the published one. Undefined if its owner hides them, or if there is no form for such bots.
 */
export const ownSettingsOpener = (
  { id, order, coin }: PublishedBot,
  { copyType = 'copy_trade', amount, opensStopLoss }: Options,
): (() => void) | undefined => {
  const kind = kindOfOrder(order);
  if (!kind || !hasVisibleSettings(order)) return undefined;
  return () =>
    navigate('CreateBotDetails', {
      botType: kind.key,
      opensStopLoss,
      params: createFromSeed({
        order,
        copyType,
        copyFrom: id,
        invest: amount ? { amount, coin } : undefined,
      }),
    });
};
