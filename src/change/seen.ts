import { map, type Observable } from 'rxjs';
import { expectUnchanged, noPrecondition, type Precondition } from './precondition';

/** What a change gets of a record: its identity, and the values that the user has seen. */
export type Seen<Identity, Values> = Identity & {
  seen: Values;
  /** Pass this on to `change`: nothing is sent if one of the values has changed. */
  precondition: Precondition;
};

interface RecordType<Full, Identity> {
  /** Values that never change, such as the id and the pair. */
  identityOf: (record: Full) => Identity;
  /** Loads the latest record and updates the views; `undefined` if it is gone. */
  load: (displayed: Full) => Observable<Full | undefined>;
}

/**
 * Creates the function that defines changes of one type of record, such as `defineBotChange`. A record also changes while the
 * exchange carries out earlier orders, so a change names what it depends on:
 *
 * - `valuesOf` returns the values that the request overwrites or repeats, and those by which the user has decided. Its second
 *   argument is the first one of the change, what the user chose. `undefined`: the change depends on nothing.
 * - `act` gets no other values of the record, so that a request can't contain one that isn't compared. Define changes at the top
 *   level of a file, where no record is in scope.
 *
 *       export const setFeeRate = defineBotChange(
 *         (bot) => ({ feeRate: feeRateOf(bot) }),
 *         (bot, percent: string) => changeSetting(bot, { precondition: bot.precondition, choice: percent, … }),
 *       );
 *
 * The result is a function of the record with which the form opened, and of the other arguments: `setFeeRate(initialBot, '0.1')`.
 */
export const createChangeDefiner =
  <Full, Identity>({ identityOf, load }: RecordType<Full, Identity>) =>
  <Values, Args extends unknown[], Result>(
    valuesOf: (record: Full, choice: Args[0]) => Values,
    act: (record: Seen<Identity, Values>, ...args: Args) => Result,
  ) =>
  (displayed: Full, ...args: Args): Result => {
    const seen = valuesOf(displayed, args[0]);
    const precondition =
      seen === undefined
        ? noPrecondition('the definition names no values')
        : expectUnchanged({
            displayed: seen,
            load: () => load(displayed).pipe(map((latest) => latest && valuesOf(latest, args[0]))),
          });
    return act({ ...identityOf(displayed), seen, precondition }, ...args);
  };
