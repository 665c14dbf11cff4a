import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { type BotChangeKind, type BotWithPrecondition, changeBot, type OutcomeReporter } from './changeBot';
import { repeatValidation, type Validation } from './repeatValidation';

/**
 * Changes the prices at which a futures grid starts and ends. `list` returns the entries to send, of which the server accepts all
 * or none. The form has validated them already, but the market price moves: `validation` is repeated right before sending, as a
 * stop that the price has passed would close the bot immediately. It is undefined if the change only removes a stop.
 */
export const changePrices = <Choice>(
  bot: BotWithPrecondition,
  changeKind: BotChangeKind,
  choice: Choice,
  list: (choice: Choice) => Fields[],
  validation: Validation | undefined,
  onOutcome?: OutcomeReporter<Data>,
) =>
  changeBot(
    bot,
    changeKind,
    choice,
    async (requested, { check, send }) => {
      if (validation) await check(repeatValidation(validation));
      return send('trigger_price', { list: list(requested) });
    },
    onOutcome,
  );
