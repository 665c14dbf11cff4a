import { filter, map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import {
  queryGridOrderBasicByIdWithRestApi as queryBotById,
  queryGroupOrderDetail,
} from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createChangeDefiner, type Seen } from '@/change/createChangeDefiner';
import { changedFigure } from './changedFigure';
import { fetchDualBot } from './fetchDualBot';

const fetchBot = (id: string, type: string): Observable<ExchangeOrder | undefined> => {
  if (type === 'dual_auto') return fetchDualBot(id);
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

// Before a form changes a bot, the app checks that no other device has changed the values on which the user has decided. It compares
// two records: the one with which the form opened (`displayed.opened`), and the latest one, which is loaded for this check. A third
// one, `displayed`, is the record that the form showed last, as it is updated while it is open.

/**
 * Loads the latest record for this check. If the bot has closed in the meantime, returns the old record, so that the request is sent
 * nevertheless: the server rejects it, and its error says that the bot has closed. Returns `undefined` if the bot no longer exists,
 * which stops the change.
 */
const reloadBot = (bot: ExchangeOrder) =>
  readBot(bot).pipe(map((latest) => (latest && bot.isRunning && !latest.isRunning ? bot : latest)));

interface BotIdentity extends Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'> {
  /**
   * The record that the form showed last, for calculations and checks. Requests contain only the compared values (`seen`), as others
   * may have changed, except for the range of a grid that follows the price.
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
 * Defines a change of a running bot. `ifUnchanged` returns the values that are compared, and `run` sends the change if they are the
 * same: see `createChangeDefiner`.
 */
export const defineBotChange: typeof defineChange =
  ({ ifUnchanged, run }) =>
  (displayed, ...args) => {
    const changeWithRecord = defineChange({
      ifUnchanged,
      run: (bot, ...rest: typeof args) => run({ ...bot, displayed }, ...rest),
    });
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
