/*
 * Reads from a bot's record which signal starts the next martingale round, and posts a new one.
 * The same reading serves twice: as the precondition for sending, and, compared with the requested
 * signal, as the test of whether the change is already in effect.
 */
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { postChange } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { futuresMartingaleFormValues, martingaleFormValues } from '@/bot/martingale/fromOrder';
import { delaySecondsOf, type RoundSignal } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Signal that starts the next round of a martingale. */
export const roundSignalOf = (bot: ExchangeOrder): RoundSignal =>
  (bot.exchangeMTGFuturesOrder ? futuresMartingaleFormValues : martingaleFormValues)(botData(bot)).signal;

/**
 * Delays are compared as numbers, so "60" and 60 count as the same. Differences in any other field
 * of the signal are ignored.
 */
export const isSameSignal = (a: RoundSignal, b: RoundSignal): boolean =>
  a.signal_type === b.signal_type && Number(delaySecondsOf(a)) === Number(delaySecondsOf(b));

/** Changes the signal that starts the next round. The current round isn't affected. */
export const changeRoundSignal = defineBotChange({
  ifUnchanged: (bot) => ({ signal: roundSignalOf(bot) }),
  run: (bot, signal: RoundSignal) =>
    changeSetting(bot, {
      kind: 'signal',
      choice: signal,
      send: (requested, requestId) => postChange(bot, 'signal', { ...requested }, requestId),
      // Must read `latest`, as `bot` still has the signal from before the change.
      isAlreadyApplied: (latest, requested) => isSameSignal(roundSignalOf(latest), requested),
      done: $st('trade_changed_success'),
    }),
});
