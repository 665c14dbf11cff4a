import { map, type Observable } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { isRecord } from '@/network/values';
import { OutdatedError } from './checks';
import { isSame, noPrecondition, type Precondition } from './precondition';

/** Names of the values that changes depend on. If one has changed, the user reads which. */
const names = {
  coins: 'word_coins',
  direction: 'word_direction',
  grids: 'word_grids',
  investment: 'word_investment',
  leverage: 'word_leverage',
  margin: 'word_margin',
  pausePrice: 'word_pause_price',
  price: 'word_price',
  range: 'word_price_range',
  settings: 'word_settings',
  signal: 'word_signals',
  size: 'word_size',
  slippage: 'word_slippage',
  status: 'word_status',
  stopLoss: 'word_stop_loss',
  takeProfit: 'word_take_profit',
  trailing: 'word_trailing',
  triggerPrice: 'word_trigger_price',
} as const satisfies Record<string, PlainMessageId>;
export type SeenName = keyof typeof names;

const valueOf = (values: unknown, name: SeenName): unknown => (isRecord(values) ? values[name] : undefined);

/** What a change gets of a record: its identity, and the values that the user has seen. */
export type Seen<Identity, Values> = Identity & {
  seen: Values;
  /** For `change`: nothing is sent if one of the values has changed. */
  precondition: Precondition;
};

interface RecordType<Full, Identity> {
  /** Values that never change, such as the id and the pair. */
  identityOf: (record: Full) => Identity;
  /** Loads the latest record and updates the views; `undefined` if it is gone. */
  load: (displayed: Full) => Observable<Full | undefined>;
  /**
   * The current value as a text, for the message after a change elsewhere. Without it, the message only has the name. `value`:
   * what `valuesOf` returned for `latest`.
   */
  figureOf?: (latest: Full, name: SeenName, value: unknown) => string | undefined;
}

type KeysOf<Values> = Values extends undefined ? never : keyof Values;
/** Rejects names that `names` lacks. */
type Named<Values> = Values &
  ([KeysOf<Values>] extends [SeenName] ? unknown : Record<Exclude<KeysOf<Values>, SeenName>, never>);

/**
 * Creates the function that defines changes of one type of record, such as `defineBotChange`. A record also changes while the
 * exchange carries out earlier orders, so a change names what it depends on:
 *
 * - `valuesOf` returns the values that the request overwrites or repeats, and those by which the user has decided. Its second
 *   argument is the first one of the change, what the user chose. `undefined`: the change depends on nothing. `true` is a limit
 *   that holds, such as a size that covers the quantity, and never counts as changed.
 * - `act` gets no other values of the record, so that a request can't contain one that isn't compared. Define changes at the top
 *   level of a file, where no record is in scope.
 *
 *       export const setFeeRate = defineBotChange(
 *         (bot) => ({ settings: feeRateOf(bot) }),
 *         (bot, percent: string) => changeSetting(bot, { choice: percent, … }),
 *       );
 *
 * The result is a function of the record with which the form opened, and of the other arguments: `setFeeRate(initialBot, '0.1')`.
 * If a value has changed, nothing is sent. The user reads which, and the form opens again, see `FormScope`.
 */
export const createChangeDefiner =
  <Full, Identity>({ identityOf, load, figureOf }: RecordType<Full, Identity>) =>
  <Values, Args extends unknown[], Result>(
    valuesOf: (record: Full, choice: Args[0]) => Named<Values>,
    act: (record: Seen<Identity, Values>, ...args: Args) => Result,
  ) =>
  (displayed: Full, ...args: Args): Result => {
    const seen: Values = valuesOf(displayed, args[0]);
    const requireUnchanged = (latest: Full | undefined) => {
      if (latest === undefined) throw new OutdatedError();
      const current: Values = valuesOf(latest, args[0]);
      const changed = (Object.keys(names) as SeenName[]).filter((name) => {
        const value = valueOf(current, name);
        return value !== true && !isSame(value, valueOf(seen, name));
      });
      if (!changed.length) return;
      const values = changed.map((name) => {
        const figure = figureOf?.(latest, name, valueOf(current, name));
        return figure ? `${$st(names[name])} ${figure}` : $st(names[name]);
      });
      throw new OutdatedError($st('change_outdated_values', { values: values.join(', ') }));
    };
    const precondition =
      seen === undefined
        ? noPrecondition('the definition names no values')
        : { check: () => load(displayed).pipe(map(requireUnchanged)) };
    return act({ ...identityOf(displayed), seen, precondition }, ...args);
  };
