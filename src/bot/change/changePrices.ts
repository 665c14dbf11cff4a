import { $st } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Precondition } from '@/change/precondition';
import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { orAlreadyDone } from './alreadyDone';
import { type BotChangeKind, changeBot, type OutcomeReporter } from './changeBot';
import { repeatValidation, type Validation } from './repeatValidation';

const hasStarted = (bot: ExchangeOrder) => bot.isRunning && !isAwaitingTrigger(bot);

/**
 * Changes the prices at which a futures grid starts and ends. `list` returns the entries to send, of which the server accepts all
 * or none. `validation` is undefined if the change only removes a stop, which is possible at any price.
 */
export const changePrices = <Choice>(
  bot: ExchangeOrder,
  changeKind: BotChangeKind,
  choice: Choice,
  precondition: Precondition<Choice>,
  list: (choice: Choice) => Fields[],
  validation: Validation | undefined,
  onOutcome?: OutcomeReporter<Data>,
) =>
  changeBot(
    bot,
    changeKind,
    choice,
    precondition,
    async (requested, { check, send }) => {
      if (validation) await check(repeatValidation(validation));
      const entries = list(requested);
      const request = send('trigger_price', { list: entries });
      // The type of the start price. Other entries are stops.
      const changesStart = entries.some(({ type }) => type === 'condition');
      // If the grid has started in the meantime, the sheet closes as after a success.
      return changesStart ? orAlreadyDone(bot, request, hasStarted, $st('running_start_done')) : request;
    },
    onOutcome,
  );
