import { navigate } from '@/base/route/navigation';
import type { CreateBotParams } from '@/bot/create/createParams';
import { createFromSeed } from '@/bot/create/seed';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { hasVisibleSettings } from '@/bot/share/sharedBot';

interface Options extends Pick<CreateBotParams, 'opensStopLoss'> {
  copyType?: string;
  /** Amount that the user has entered. */
  amount?: string;
}

/** Returns a function that opens the form for a bot with changed settings. Undefined if there is no form for them. */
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
