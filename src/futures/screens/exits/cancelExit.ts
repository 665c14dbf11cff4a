import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { type Exit, isExitSet } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { halvesOf } from '@/futures/orders/liveTriggers';
import { cancelTriggerOrder, type TriggerReference } from '@/futures/orders/triggerChanges';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

/** Cancels an order after the user has confirmed it. */
export const confirmAndCancel = async (
  cancel: () => Promise<unknown>,
  options?: Pick<Parameters<typeof AlertOb>[0], 'content' | 'onDontShowAgain'>,
) => {
  const isConfirmed = await firstValueFrom(
    AlertOb({
      title: $st('cancel_order_by_single_title'),
      cancelText: $st('cancel_order_keep'),
      okText: $st('cancel_order_yes'),
      ...options,
    }),
    // Another alert can replace this one, which then completes without a value.
    { defaultValue: false },
  );
  if (isConfirmed) await cancel();
};

/**
 * Cancels an exit (a stop-loss or take-profit) of a manual or one-click position. Asks for confirmation unless the user has turned
 * that off (`cancelTPSL`); the futures settings turn it on again.
 * `name`: what is cancelled, unless the user has just tapped it.
 */
export const confirmExitRemoval = async (cancel: () => Promise<unknown>, name?: string) => {
  if (!GetAppPreferences('cancelTPSL')) await cancel();
  else
    await confirmAndCancel(cancel, {
      content: [name, $st('cancel_order_by_single_content')].filter(Boolean).join('\n\n'),
      // The user doesn't want to be asked again.
      onDontShowAgain: () => SetAppPreferences('cancelTPSL', false),
    });
};

/** Saves the exits that a form has changed. An emptied field cancels its exit. */
export const confirmRemovalsAndSave = (exits: readonly Exit[], save: () => Promise<unknown>) => {
  const cancelledNames = exits
    .filter((exit) => !isExitSet(exit))
    .map(({ mode }) => $st(exitModes[mode].title));
  return cancelledNames.length ? confirmExitRemoval(save, cancelledNames.join(' + ')) : save();
};

/**
 * Cancels an exit of a manual position or order. The server stores it as one or more trigger orders, which are all cancelled:
 *
 * - `equal_ids`: equal exits are displayed as one.
 * - `halvesOf`: while an order is partly filled, one record protects the filled part, and another one waits for the rest:
 *   it would set the exit again at the next fill.
 *
 * For exits of one-click positions, see `confirmExitRemoval`.
 */
export const cancelExit = ({ trigger_id, equal_ids = [], symbol }: TriggerReference) =>
  confirmExitRemoval(() => {
    const allIds = new Set([trigger_id, ...equal_ids].flatMap(halvesOf));
    const [first = trigger_id, ...others] = allIds;
    return cancelTriggerOrder(
      { trigger_id: first, equal_ids: others, symbol },
      reportOutcome($st('cancel_order_by_single_success')),
    );
  });
