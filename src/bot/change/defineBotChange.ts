import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createChangeDefiner, type Seen } from '@/change/createChangeDefiner';
import { changedFigure } from './changedFigure';
import { readBot } from './readBot';

// A user can have a form for a bot open while another device changes this bot. Before the form sends anything, the app therefore
// loads the bot again, and compares the values on which the user has decided. There are up to three records of the same bot:
// - `displayed.opened`: the one with which the form opened. Its values are compared.
// - `displayed`: the one that the form shows now, as the bot is updated while the form is open.
// - the latest one, loaded by `reloadBot` for the comparison.

/**
 * If the bot has closed in the meantime, returns the old record, so that nothing seems to have changed. The request is then sent,
 * and the server rejects it with an error that says that the bot has closed. Returns `undefined` if the bot no longer exists,
 * which stops the change.
 */
const reloadBot = (bot: ExchangeOrder) =>
  readBot(bot).pipe(map((latest) => (latest && bot.isRunning && !latest.isRunning ? bot : latest)));

interface BotIdentity extends Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'> {
  /**
   * The record that the form shows now, for calculations and checks. Requests contain the values of `seen` instead, as only these
   * are compared with the latest record. One exception: reinvesting sends the range of a grid that follows the price. It changes
   * all the time, so it can't be compared.
   */
  displayed: ExchangeOrder;
}
/** The bot that `run` gets: its identity, and as `seen` the compared values. */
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
 * Defines a change of a running bot, such as another stop-loss. `ifUnchanged` returns the values that are compared, and `run`
 * sends the change if they are the same. For an example, see `createChangeDefiner`.
 */
export const defineBotChange: typeof defineChange =
  ({ ifUnchanged, run }) =>
  (displayed, ...args) => {
    const changeWithRecord = defineChange({
      ifUnchanged,
      // `defineChange` only gets the record with which the form opened, so the displayed one is added here.
      run: (bot, ...rest: typeof args) => run({ ...bot, displayed }, ...rest),
    });
    return changeWithRecord(displayed.opened ?? displayed, ...args);
  };
