import { filter, map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import {
  queryGridOrderBasicByIdWithRestApi as queryBotById,
  queryGroupOrderDetail,
} from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createChangeDefiner, type Seen } from '@/change/createChangeDefiner';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { earnService } from '@/earn/requests/olderService';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { changedFigure } from './changedFigure';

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
        // Taken from the response instead of the list, where they can be outdated: both change while the bot runs.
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
    : queryBotById(id, type).pipe(map(({ gridOrder }) => gridOrder));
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
    .storeFrom(fetchBot(id, orderType).pipe(map((bot) => ({ orders: bot ? [bot] : [] }))))
    .pipe(map(({ orders: [bot] }) => bot));

/**
 * Loads a bot again. One that has closed since counts as unchanged: the server's rejection informs the user that it has closed.
 * One that no longer exists returns `undefined`, which counts as changed.
 */
const reloadBot = (bot: ExchangeOrder) =>
  readBot(bot).pipe(map((latest) => (latest && bot.isRunning && !latest.isRunning ? bot : latest)));

interface BotIdentity extends Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'> {
  /**
   * The latest record that the form displayed, for checks. Requests contain only values of `seen`, as others may have changed,
   * except for the range of a grid that follows the price.
   */
  displayed: ExchangeOrder;
}
/** A bot as its changes get it: see `createChangeDefiner`. */
export type SeenBot<Values> = Seen<BotIdentity, Values>;

const defineChange = createChangeDefiner<ExchangeOrder, BotIdentity>({
  identityOf: (displayed) => {
    const { id, orderType, base, quote } = displayed;
    return { id, orderType, base, quote, displayed };
  },
  load: reloadBot,
  currentText: changedFigure,
});
/**
 * Defines a change of a running bot by the values that it depends on: see `createChangeDefiner`. They are compared with those when
 * the form opened, while the change gets the latest record that the form displayed.
 */
export const defineBotChange: typeof defineChange =
  (valuesOf, act) =>
  (displayed, ...args) => {
    const changeWithRecord = defineChange(valuesOf, (bot, ...rest: typeof args) =>
      act({ ...bot, displayed }, ...rest),
    );
    return changeWithRecord(displayed.opened ?? displayed, ...args);
  };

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
