import { filter, map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import { queryGridOrderBasicByIdWithRestApi, queryGroupOrderDetail } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { botSettingsOf } from '@/bot/read/botSettingsOf';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { expectUnchanged } from '@/change/precondition';
import { createChangeDefiner, type Seen } from '@/change/seen';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { earnService } from '@/earn/requests/olderService';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';

/**
 * Dual investments have a service of their own, which returns the contents of `hm_order_data`. The fields around them are taken
 * from the list, if it was loaded, as the response lacks some. Its quote currency is that of the price index.
 */
const fetchDual = (id: string) =>
  earnService('dual_auto')
    .ask('invest/', { hm_order_id: id })
    .pipe(
      map(toRecordOrEmpty),
      map((data) => {
        const listed = botOrders.get(id)?.originOrderData;
        // These can be outdated in the list, as they change while the bot runs.
        const { note, close_time } = data;
        const quote = getAppropriateQuote(toOptionalText(data.quote) ?? '');
        // The response lacks the leader's name and, for copies with a leader (`copy_from`), the type.
        const { kol_nickname } = toRecordOrEmpty(listed?.hm_order_data);
        const copy_type = data.copy_from ? 'copy_trade' : undefined;
        const hm_order_data = { kol_nickname, ...data };
        return convertToExchangeOrder({
          ...data,
          quote,
          copy_type,
          ...listed,
          note,
          close_time,
          hm_order_data,
        });
      }),
    );

const fetchBot = (id: string, type: string): Observable<ExchangeOrder | undefined> => {
  if (type === 'dual_auto') return fetchDual(id);
  return kindOf(type)?.service.isGroup
    ? queryGroupOrderDetail(id, type)
    : queryGridOrderBasicByIdWithRestApi(id, type).pipe(map(({ gridOrder }) => gridOrder));
};

/** Loads the current record of a bot and updates all views that show it. */
export const readBot = ({
  id,
  orderType,
}: {
  id: string;
  orderType: string;
}): Observable<ExchangeOrder | undefined> =>
  botOrders
    .ask(fetchBot(id, orderType).pipe(map((bot) => ({ orders: bot ? [bot] : [] }))))
    .pipe(map(({ orders: [bot] }) => bot));

/** Exists only for the compiler. */
declare const liveMark: unique symbol;
/** The latest record of a bot, which an open form displays. Changes don't accept it: see `InitialBot`. */
export type LiveBot = ExchangeOrder & { [liveMark]: true };
/** The record with which a form opened. Other records are accepted, too, except for a `LiveBot`. */
export type InitialBot = ExchangeOrder & { [liveMark]?: never };
/** Rejects variables of the type `ExchangeOrder`, which can contain a `LiveBot`. */
type DeclaredInitial<Bot> = typeof liveMark extends keyof Bot ? Bot : never;

/**
 * Loads a bot again. One that has closed since counts as unchanged: the server's rejection informs the user that it has closed.
 * One that no longer exists returns `undefined`, which counts as changed.
 */
const reloadBot = (bot: ExchangeOrder) =>
  readBot(bot).pipe(map((latest) => (latest && bot.isRunning && !latest.isRunning ? bot : latest)));

type BotIdentity = Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'>;
/** A bot as its changes get it: see `createChangeDefiner`. */
export type SeenBot<Values> = Seen<BotIdentity, Values>;

/** Defines a change of a running bot by the values that it depends on: see `createChangeDefiner`. */
export const defineBotChange = createChangeDefiner<InitialBot, BotIdentity>({
  identityOf: ({ id, orderType, base, quote }) => ({ id, orderType, base, quote }),
  load: reloadBot,
});

const valuesForComparison = <Values>(bot: ExchangeOrder, valuesOf: (bot: ExchangeOrder) => Values) => ({
  displayed: valuesOf(bot),
  load: () => reloadBot(bot).pipe(map((latest) => latest && valuesOf(latest))),
});

/**
 * Precondition of changes that don't name yet what they depend on: the settings of the bot are the same as when the form opened,
 * and it hasn't started, paused or begun to close by itself. It also rejects changes after a planned step of the bot, so use
 * `defineBotChange` instead. Functions that call this have to declare their bot as `InitialBot`.
 */
export const expectBotUnchanged = <Bot extends InitialBot>(bot: Bot & DeclaredInitial<Bot>) =>
  expectUnchanged(valuesForComparison(bot, botSettingsOf));

/** For closing a bot, which most changes elsewhere don't prevent: compares only some values by `expectUnchanged`. */
export const displayedBotValues = <Bot extends InitialBot, Values>(
  bot: Bot & DeclaredInitial<Bot>,
  valuesOf: (bot: ExchangeOrder) => Values,
) => valuesForComparison(bot, valuesOf);

/**
 * Emits `true` if the bot has the expected state, which proves a change whose response was lost. Otherwise completes without a
 * value.
 */
export const ifBotHasState = (
  bot: Parameters<typeof readBot>[0],
  isAlreadyApplied: (latest: ExchangeOrder) => boolean | undefined,
): Observable<true> =>
  readBot(bot).pipe(
    filter((latest) => latest !== undefined && isAlreadyApplied(latest) === true),
    map(() => true as const),
  );
