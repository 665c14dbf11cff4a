import { map, type Observable } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { isRecord } from '@/network/values';
import { OutdatedError } from './checks';
import { isSame, noPrecondition, type Precondition } from './precondition';

// Another device can change a bot or a position while the user has a form for it open. So each change lists the values by which the
// user has decided. If one of them has changed since, nothing is sent, and the user reads which one. For example:
//
//     export const setFeeRate = defineBotChange({
//       ifUnchanged: (bot) => ({ settings: feeRateOf(bot) }),
//       run: (bot, percent: string) => changeSetting(bot, { choice: percent, … }),
//     });
//     setFeeRate(initialBot, '0.1');
//
// `initialBot` is the bot with which the form opened. `createChangeDefiner` creates `defineBotChange`, and the same for positions.

/** Values of records that a change can depend on, with the text that names each if it has changed. */
const nameTexts = {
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
export type SeenName = keyof typeof nameTexts;

const names = Object.keys(nameTexts) as SeenName[];

const valueOf = (values: unknown, name: SeenName): unknown => (isRecord(values) ? values[name] : undefined);

class Condition {
  constructor(readonly isMet: boolean) {}
}
/**
 * For `ifUnchanged`: the value itself may change, as long as the condition is met. With
 * `size: mustStayTrue(openQuantity >= quantity)`, nothing is sent if the position no longer covers the quantity.
 */
export const mustStayTrue = (isMet: boolean): Condition => new Condition(isMet);

const hasChanged = (current: unknown, seen: unknown): boolean => {
  if (current instanceof Condition && current.isMet) return false;
  // If the condition wasn't met when the form opened either, nothing has changed: `isSame` compares `isMet`.
  return !isSame(current, seen);
};

/** A record as `run` gets it, with the values that the user has seen. */
export type Seen<ForRun, Values> = ForRun & {
  seen: Values;
  /** For `change`: nothing is sent if one of the values has changed. */
  precondition: Precondition;
};

interface RecordType<Full, ForRun> {
  /** What `run` gets of the displayed record: values that never change, such as the id and the pair, and tools for the change. */
  recordForRun: (displayed: Full) => ForRun;
  /** Loads the latest record and updates the views; `undefined` if it is gone. */
  load: (displayed: Full) => Observable<Full | undefined>;
  /**
   * Returns the current value as a text, for the message after a change elsewhere. Without it, the message only has the name.
   * `value`: what `ifUnchanged` returned for `latest`.
   */
  currentText?: (latest: Full, name: SeenName, value: unknown) => string | undefined;
}

/** The same as `Values`. Names that are missing in `nameTexts` are a compile error, as their values must be of type `never`. */
type WithKnownNames<Values> = Values extends undefined
  ? Values
  : Values & { [Unknown in Exclude<keyof Values, SeenName>]: never };

interface ChangeDefinition<Full, ForRun, Values, Args extends unknown[], Result> {
  /**
   * Returns the values that the request overwrites or repeats, and those by which the user has decided. If another device has
   * changed one of them since, nothing is sent. `choice` is the second argument of the change.
   *
   * Return `undefined` if the change depends on no value. For values that may change within limits, see `mustStayTrue`.
   */
  ifUnchanged: (record: Full, choice: Args[0]) => WithKnownNames<Values>;
  /**
   * Sends the change. Gets no other values of the record than those that `ifUnchanged` returns, so that a request can't contain one
   * that isn't compared.
   */
  // `[...Args]`, as TypeScript infers `Values` as `unknown` with `Args` alone.
  run: (record: Seen<ForRun, Values>, ...args: [...Args]) => Result;
}

/**
 * Creates the function that defines changes of one type of record, such as `defineBotChange` for bots: see the example at the top.
 *
 * Only the values that `ifUnchanged` returns are compared, as the exchange changes records, too, while it carries out earlier
 * orders. After a rejected change, the form opens again with the new values: see `FormScope`.
 *
 * Define changes at the top level of a file, where no record is in scope that `run` could use instead of its own.
 */
export const createChangeDefiner = <Full, ForRun>({
  recordForRun,
  load,
  currentText,
}: RecordType<Full, ForRun>) => {
  /** Name of a changed value for the message, with the current value if there is a text for it. */
  const textOf = (latest: Full, name: SeenName, value: unknown): string => {
    const text = currentText?.(latest, name, value);
    return text ? `${$st(nameTexts[name])} ${text}` : $st(nameTexts[name]);
  };
  /** `defineBotChange` in the example at the top. */
  const defineChange = <Values, Args extends unknown[], Result>({
    ifUnchanged: valuesOf,
    run,
  }: ChangeDefinition<Full, ForRun, Values, Args, Result>) => {
    /** `setFeeRate` in the example. */
    const startChange = (displayed: Full, ...args: Args): Result => {
      const seen: Values = valuesOf(displayed, args[0]);
      const requireUnchanged = (latest: Full | undefined) => {
        if (latest === undefined) throw new OutdatedError();
        const current: Values = valuesOf(latest, args[0]);
        const changedNames = names.filter((name) => hasChanged(valueOf(current, name), valueOf(seen, name)));
        if (!changedNames.length) return;
        const texts = changedNames.map((name) => textOf(latest, name, valueOf(current, name)));
        throw new OutdatedError($st('change_outdated_values', { values: texts.join(', ') }));
      };
      const precondition =
        seen === undefined
          ? noPrecondition('the definition names no values')
          : { check: () => load(displayed).pipe(map(requireUnchanged)) };
      return run({ ...recordForRun(displayed), seen, precondition }, ...args);
    };
    return startChange;
  };
  return defineChange;
};
