/*
 * Pins or hides published bots for moderators. The exported functions only choose the path, the
 * fields and the text for success. `changeSetting` turns these into a change that sends the
 * request, refreshes what is cached under the bot's key and reports the outcome.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { queries } from '@/network/query/queries';
import { hosts, sendChange } from '@/network/request/requests';
import { type BotReference, publishedKey } from './publishedBot';

// Actions of moderators on published bots.

/** Pinned in the list of all bots, or in the feed of experts. */
export type PinPlace = 'bot' | 'expert';

/**
 * Both places share the path `setting_top`, so the action alone tells the server where to pin. The
 * texts are keys, translated in `setTop`.
 */
const pinActions = {
  bot: {
    on: { action: 'pushTop', successText: 'push_top_successfully' },
    off: { action: 'unPushTop', successText: 'un_push_top_successfully' },
  },
  expert: {
    on: { action: 'new_home_kol_trading_bot_push', successText: 'copy_post_detail_push_success' },
    off: { action: 'un_new_home_kol_trading_bot_push', successText: 'copy_post_detail_un_push_success' },
  },
} as const;

interface Setting {
  path: 'setting_top' | 'setting_hidden';
  settings: Record<string, string | boolean>;
  successText: string;
}

/**
 * The lock key contains only the bot's id, so pinning and hiding the same bot share one lock,
 * while `kind` tells them apart by path.
 */
const changeSetting = ({ id, type }: BotReference, { path, settings, successText }: Setting) =>
  change({
    lockKey: `community/published/${id}`,
    kind: `bot.moderate/${path}`,
    choice: { hm_order_id: id, hm_order_type: type, ...settings },
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (choice, { send }) => {
      ProgressHud.show();
      const request = (requestId?: string) =>
        sendChange(`${hosts().kolFApi}/${path}`, choice, { once: requestId }).pipe(map(() => true));
      // The request is idempotent, so it is simply repeated after a lost response.
      await send(request, ({ id: requestId }) => request(requestId)).finally(ProgressHud.dismiss);
      // Reached only if `send` succeeded, as its rejection leaves the function, whereas the
      // progress display is dismissed in both cases. Awaiting the refresh keeps the change running
      // until it is done.
      await queries.refresh(publishedKey({ id, type }));
    },
    onOutcome: reportOutcome(successText),
  });

export const setTop = (bot: BotReference, place: PinPlace, isOn: boolean) => {
  const { action, successText } = pinActions[place][isOn ? 'on' : 'off'];
  return changeSetting(bot, { path: 'setting_top', settings: { action }, successText: $st(successText) });
};

export const setHidden = (bot: BotReference, is_hidden: boolean) =>
  changeSetting(bot, {
    path: 'setting_hidden',
    settings: { is_hidden },
    successText: $st(is_hidden ? 'published_hidden' : 'published_shown'),
  });
