/*
 * Describes two changes to a bot, its name and its note, as objects for `changeSetting`. Both
 * carry the chosen value, the request that sends it, and `isSo`, which tells from a bot's record
 * whether it already has that value.
 */
import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { modifyBotOrderNote, modifyOrderBotName } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { renameGroup } from '@/bot/change/group/botGroups';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * A missing note counts as '', so a bot without one matches the empty text that takes a note away.
 */
export const noteOf = ({ note }: ExchangeOrder): string => note ?? '';

/** Gives a bot, or a group of them, a name of the user's own. */
export const renameBot = (bot: ExchangeOrder, name: string) =>
  changeSetting(bot, {
    what: 'rename',
    choice: name,
    // A group goes to `renameGroup`, which also explains rejections if the group has ended. An
    // unknown type is treated as a single bot.
    send: (wanted, once) =>
      kindOf(bot.orderType)?.service.isGroup
        ? renameGroup(bot, wanted, once)
        : modifyOrderBotName(wanted, bot.orderType, bot.id, once),
    // The group's name comes first: with 'A' there and 'B' in `customize_name`, only 'A' counts.
    isSo: ({ customize_name, exchangeGroupOrder }, wanted) =>
      (exchangeGroupOrder?.name ?? customize_name) === wanted,
    isSoWhenOver: true,
    done: $st('bot_rename_done'),
  });

/** An empty one takes the note away. `modify` saves those that are kept elsewhere. */
export const writeNote = (
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  note: string,
  modify?: (id: string, note: string) => Observable<unknown>,
) =>
  changeSetting(bot, {
    what: 'note',
    choice: note,
    send: (wanted, once) =>
      modify ? modify(bot.id, wanted) : modifyBotOrderNote(bot.id, wanted, bot.orderType, once),
    isSo: (latest, wanted) => noteOf(latest) === wanted,
    isSoWhenOver: true,
    done: $st('bot_note_done'),
  });
