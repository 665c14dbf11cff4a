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

const tops = {
  bot: {
    on: { action: 'pushTop', told: 'push_top_successfully' },
    off: { action: 'unPushTop', told: 'un_push_top_successfully' },
  },
  expert: {
    on: { action: 'new_home_kol_trading_bot_push', told: 'copy_post_detail_push_success' },
    off: { action: 'un_new_home_kol_trading_bot_push', told: 'copy_post_detail_un_push_success' },
  },
} as const;

interface Setting {
  path: 'setting_top' | 'setting_hidden';
  wish: Record<string, string | boolean>;
  told: string;
}

const changeSetting = ({ id, type }: BotReference, { path, wish, told }: Setting) =>
  change({
    lockKey: `community/published/${id}`,
    kind: `bot.moderate/${path}`,
    choice: { hm_order_id: id, hm_order_type: type, ...wish },
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (choice, { send }) => {
      ProgressHud.show();
      const request = (once?: string) =>
        sendChange(`${hosts().kolFApi}/${path}`, choice, { once }).pipe(map(() => true));
      // The request is idempotent, so it is simply repeated after a lost response.
      await send(request, ({ id: once }) => request(once)).finally(ProgressHud.dismiss);
      await queries.refresh(publishedKey({ id, type }));
    },
    onOutcome: reportOutcome(told),
  });

export const setTop = (bot: BotReference, top: PinPlace, isOn: boolean) => {
  const { action, told } = tops[top][isOn ? 'on' : 'off'];
  return changeSetting(bot, { path: 'setting_top', wish: { action }, told: $st(told) });
};

export const setHidden = (bot: BotReference, is_hidden: boolean) =>
  changeSetting(bot, {
    path: 'setting_hidden',
    wish: { is_hidden },
    told: $st(is_hidden ? 'published_hidden' : 'published_shown'),
  });
