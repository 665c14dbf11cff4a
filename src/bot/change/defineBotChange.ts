import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createChangeDefiner, type Seen } from '@/change/createChangeDefiner';
import { changedFigure } from './changedFigure';
import { readBot } from './readBot';

// A user can have a form for a bot open while another device changes this bot. Before the form sends anything, the app therefore
// loads the bot again, and compares the values on which the user has decided. There are up to three records of the same bot:
// - `opened`: the one with which the form opened. Its compared values are called `seen`.
// - `displayed`: the one that the form shows now, as the bot is updated while the form is open.
// - `latest`: the one loaded for the comparison.

/**
 * Loads the latest record. If the bot has closed in the meantime, returns the old one, so that nothing seems to have changed. The
 * request is then sent, and the server rejects it with an error that says that the bot has closed. Returns `undefined` if the bot
 * no longer exists, which stops the change.
 */
const reloadBot = (opened: ExchangeOrder) =>
  readBot(opened).pipe(map((latest) => (latest && opened.isRunning && !latest.isRunning ? opened : latest)));

/** Values of a bot that never change. */
type BotIdentity = Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'>;

interface DisplayedBot extends BotIdentity {
  /**
   * For calculations and checks. Requests contain the values of `seen` instead, as only these are compared with the latest record.
   * One exception: reinvesting sends the range of a grid that follows the price. It changes all the time, so it can't be compared.
   */
  displayed: ExchangeOrder;
}
/** The bot that `run` gets: its identity, the displayed record, and the compared values of `opened` as `seen`. */
export type SeenBot<Values> = Seen<DisplayedBot, Values>;

/** Defines changes that get the record with which the form opened. */
const defineChangeOfOpened = createChangeDefiner<ExchangeOrder, BotIdentity>({
  identityOf: ({ id, orderType, base, quote }) => ({ id, orderType, base, quote }),
  load: reloadBot,
  currentText: changedFigure,
});

/**
 * Defines a change of a running bot, such as another stop-loss. `ifUnchanged` returns the values that are compared, and `run`
 * sends the change if they are the same. For an example, see `createChangeDefiner`.
 */
export const defineBotChange: ReturnType<typeof createChangeDefiner<ExchangeOrder, DisplayedBot>> =
  ({ ifUnchanged, run }) =>
  (displayed, ...args) => {
    const opened = displayed.recordWhenOpened ?? displayed;
    const changeOpened = defineChangeOfOpened({
      ifUnchanged,
      // `openedBot` contains `seen`. Only `displayed` has to be added.
      run: (openedBot, ...rest: typeof args) => run({ ...openedBot, displayed }, ...rest),
    });
    return changeOpened(opened, ...args);
  };
