import { type Bot, changeBot, type OutcomeReporter, withoutPrecondition } from '@/bot/change/changeBot';
import type { Round } from '@/bot/detail/records/rounds';
import type { Data } from '@/network/answer/fields';

/**
 * Closes the position that a signal opened, at the market price. The bot then waits for its next signal. `round` identifies the
 * position that the user saw: a later one stays open.
 */
export const closePosition = (bot: Bot, { round }: Pick<Round, 'round'>, onOutcome?: OutcomeReporter<Data>) =>
  changeBot(
    withoutPrecondition(bot, 'the request contains the round that the user saw'),
    'close position',
    { round },
    (requested, { send }) => send('liquidate', requested),
    onOutcome,
  );
