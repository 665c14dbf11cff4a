import { $st } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import type { RowTopic, Summary } from '@/bot/create/summary';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * For each setting, the key of the item in the bot's menu that changes it, so that a tap on the parameter can do the same. Callers
 * of `toParameterRows` can add such an `action` to the other rows.
 */
const menuActions: Partial<Record<RowTopic, string>> = {
  invested: 'add',
  range: 'adjust',
  trigger: 'trigger',
  leverage: 'leverage',
  margin: 'margin',
};

/** Summaries are written for requests, which are complete. Records may lack values, which then read "NaN" or "undefined". */
const hasMissingValue = (value: string) => /NaN|undefined/.test(value);

/**
 * Rows for the tab "Parameters" of a running bot. The record of a bot has the fields of the request that created it, with their
 * current values. So callers summarize its settings with the same functions as for the confirmation sheet of a new bot, and this
 * function adapts the rows to a bot that already exists.
 */
export const toParameterRows = (bot: ExchangeOrder, { rows }: Pick<Summary, 'rows'>): ParameterRow[] =>
  rows.flatMap(({ title, value, about }) => {
    // Stops have separate rows, which are also shown if they aren't set.
    if (!value || about === 'stop') return [];
    // Summaries announce the start, which is over for most bots.
    const hasStarted = about === 'trigger' && !isAwaitingTrigger(bot);
    return [
      {
        title: hasStarted ? $st('word_trigger_price') : title,
        value: hasMissingValue(value) ? unknownText : value,
        about,
        action: about && menuActions[about],
      },
    ];
  });
