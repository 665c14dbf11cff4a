import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { modifyBotOrderNote, modifyOrderBotName } from '@/bot/change/botActions';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { renameGroup } from '@/bot/change/group/botGroups';
import { readBot } from '@/bot/change/readBot';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { expectUnchanged, noPrecondition } from '@/change/precondition';

export const noteOf = ({ note }: ExchangeOrder): string => note ?? '';

/** Renames a bot or a group. */
export const renameBot = (bot: ExchangeOrder, name: string) =>
  changeSetting(withoutPrecondition(bot, 'a name replaces the last one, and nothing else'), {
    kind: 'rename',
    choice: name,
    send: (requested, requestId) =>
      kindOf(bot.orderType)?.service.isGroup
        ? renameGroup(bot, requested, requestId)
        : modifyOrderBotName(requested, bot.orderType, bot.id, requestId),
    isAlreadyApplied: ({ customize_name, exchangeGroupOrder }, requested) =>
      (exchangeGroupOrder?.name ?? customize_name) === requested,
    // Closed bots keep their name, and can be renamed, too.
    checksClosedBots: true,
    done: $st('bot_rename_done'),
  });

/**
 * Replaces the note that the user saw. An empty one deletes it. `saveElsewhere`: only for dual investments, whose notes are saved
 * by another service.
 */
export const writeNote = (
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  displayedNote: string,
  note: string,
  saveElsewhere?: (id: string, note: string) => Observable<unknown>,
) => {
  const precondition = saveElsewhere
    ? noPrecondition('the other service can only return a whole list, not a single note to compare')
    : expectUnchanged({
        displayed: displayedNote,
        load: () => readBot(bot).pipe(map((latest) => latest && noteOf(latest))),
      });
  return changeSetting(
    { ...bot, precondition },
    {
      kind: 'note',
      choice: note,
      send: (requested, requestId) =>
        saveElsewhere
          ? saveElsewhere(bot.id, requested)
          : modifyBotOrderNote(bot.id, requested, bot.orderType, requestId),
      // The bot's own record doesn't have notes of other services.
      isAlreadyApplied: (latest, requested) => !saveElsewhere && noteOf(latest) === requested,
      checksClosedBots: true,
      done: $st('bot_note_done'),
    },
  );
};
