import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/life';
import { postChange } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { typedFuturesMartingale, typedMartingale } from '@/bot/martingale/fromOrder';
import { secondsOf, type Signal } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** What the next round of a martingale begins with. */
export const roundSignalOf = (bot: ExchangeOrder): Signal =>
  (bot.exchangeMTGFuturesOrder ? typedFuturesMartingale : typedMartingale)(botData(bot)).signal;

export const isSameSignal = (a: Signal, b: Signal): boolean =>
  a.signal_type === b.signal_type && Number(secondsOf(a)) === Number(secondsOf(b));

/** The running round goes on as it is. */
export const changeRoundSignal = (bot: ExchangeOrder, signal: Signal) =>
  changeSetting(bot, {
    what: 'signal',
    choice: signal,
    send: (chosen, once) => postChange(bot, 'signal', { ...chosen }, once),
    isSo: (latest, chosen) => isSameSignal(roundSignalOf(latest), chosen),
    done: $st('trade_changed_success'),
  });
