import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createChangeDefiner, type Seen } from '@/change/createChangeDefiner';
import { changedFigure } from './changedFigure';
import { readBot } from './readBot';

// A user can have a form for a bot open while another device changes this bot. Before the form sends anything, the app therefore
// loads the bot again, and compares it with the record with which the form opened. This is not `displayed`, the record that the form
// shows now, as the bot is updated while the form is open.

const openedRecordOf = (displayed: ExchangeOrder) => displayed.recordWhenOpened ?? displayed;

/**
 * Loads the latest record. If the bot has closed in the meantime, returns the old one, so that nothing seems to have changed. The
 * request is then sent, and the server rejects it with an error that says that the bot has closed. Returns `undefined` if the bot
 * no longer exists, which stops the change.
 */
const reloadBot = (displayed: ExchangeOrder) => {
  const opened = openedRecordOf(displayed);
  return readBot(opened).pipe(
    map((latest) => (latest && opened.isRunning && !latest.isRunning ? displayed : latest)),
  );
};

interface BotToChange extends Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'> {
  /**
   * For calculations and checks. Requests contain the values of `seen` instead, as only these are compared with the latest record.
   * One exception: reinvesting sends the range of a grid that follows the price. It changes all the time, so it can't be compared.
   */
  displayed: ExchangeOrder;
}
/** The bot that `run` gets: its id, type and pair, the displayed record, and as `seen` the values with which the form opened. */
export type SeenBot<Values> = Seen<BotToChange, Values>;

const defineChange = createChangeDefiner<ExchangeOrder, BotToChange>({
  recordForRun: (displayed) => {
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
export const defineBotChange: typeof defineChange = ({ ifUnchanged, run }) =>
  defineChange({ ifUnchanged: (bot, choice) => ifUnchanged(openedRecordOf(bot), choice), run });
