import { $st } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import type { RowTopic, Summary } from '@/bot/create/summary';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * Keys of actions in the bot's menu, by the setting that they change. Other rows set their `action` themselves, or have an
 * `onPress` that changes the setting, or an `onOpen` that only shows details.
 */
const actions: Partial<Record<RowTopic, string>> = {
  invested: 'add',
  range: 'adjust',
  trigger: 'trigger',
  leverage: 'leverage',
  margin: 'margin',
};

/** Summaries are written for requests, which are complete. Records may lack values, which then read "NaN" or "undefined". */
const hasMissingValue = (value: string) => /NaN|undefined/.test(value);

/**
 * Converts the summary of a bot into its parameters. The record of a bot has the fields of the request that created it
 * (`gridProParam`), with their current values. So its settings are summarized like those of a new bot on the confirmation sheet.
 */
export const readRows = (bot: ExchangeOrder, { rows }: Pick<Summary, 'rows'>): ParameterRow[] =>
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
        action: about && actions[about],
      },
    ];
  });
