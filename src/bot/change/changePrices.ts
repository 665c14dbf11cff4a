import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import type { BotChangeKind } from './botChangeKinds';
import { type BotWithPrecondition, changeBot, type OutcomeReporter } from './changeBot';
import { repeatValidation, type Validation } from './repeatValidation';

interface PriceChange {
  kind: BotChangeKind;
  /** What the user has chosen. Identifies the change if the user repeats it after a lost response. */
  choice: unknown;
  /**
   * The form has validated the prices already, but the market price moves. So this is repeated right before sending, as a stop that
   * the price has passed would close the bot immediately. Undefined if the change only removes a stop.
   */
  validation: Validation | undefined;
  /** Called after the validation. Returns the entries to send, of which the server accepts all or none. */
  createEntries: () => Fields[];
  onOutcome: OutcomeReporter<Data> | undefined;
}

/** Changes the prices at which a futures grid starts and ends. */
export const changePrices = (
  bot: BotWithPrecondition,
  { kind, choice, validation, createEntries, onOutcome }: PriceChange,
) =>
  changeBot(
    bot,
    kind,
    choice,
    async (_, { check, send }) => {
      if (validation) await check(repeatValidation(validation));
      return send('trigger_price', { list: createEntries() });
    },
    onOutcome,
  );
