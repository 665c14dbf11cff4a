import { catchError, defaultIfEmpty, firstValueFrom, map, type Observable, of, repeat, take } from 'rxjs';
import { botInWork } from './changeBot';
import { change } from '@/component/change/change';
import { $st } from '@/base/texts/translate';
import { tellEnd } from '@/component/change/tellEnd';
import { queries } from '@/network/query/queries';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { whenBotIs } from './readBot';

interface Setting<Choice> {
  /** `rename` */
  what: string;
  choice: Choice;
  send: (choice: Choice, once: string) => Observable<unknown>;
  /** Whether a bot is as it was wanted: that tells what became of a request whose answer was lost. */
  isSo: (bot: ExchangeOrder, choice: Choice) => boolean;
  /** What the user is told then. */
  done: string;
  /**
   * Reads the bot again after a "yes", and warns where it isn't as it was wanted: for stops, which a server may accept and
   * not understand.
   */
  isReadBack?: boolean;
}

/** How often, in milliseconds, and how many times a bot is read again. */
const look = { delay: 1000, count: 3 };

/** Changes what a bot's record tells afterwards: its name, its stops, its rules. */
export const changeSetting = <Choice>(
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  { what, choice, send, isSo, done, isReadBack = false }: Setting<Choice>,
) =>
  change({
    thing: botInWork(bot),
    what,
    choice,
    steps: async (chosen, tools) => {
      const whenSo = () => whenBotIs(bot, (latest) => isSo(latest, chosen));
      await tools.send((once) => send(chosen, once).pipe(map(() => true)), whenSo);
      if (!isReadBack) return true;
      const isTaken = await firstValueFrom(
        whenSo().pipe(
          repeat(look),
          take(1),
          catchError(() => of(false)),
          defaultIfEmpty(false),
        ),
      );
      if (!isTaken) throw { code: 'NOT_TAKEN_OVER', message: $st('running_stop_not_seen') };
      return true;
    },
    tell: (end) => {
      void queries.refresh(botQuestions);
      tellEnd(done)(end);
    },
  });
