import { map, type Observable } from 'rxjs';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { OutdatedError } from './checks';

/**
 * Protects users from sending a form that shows outdated values: another device can change the same record while the form is open.
 * So each `change` has a precondition, which is checked before sending. Choose one of two:
 *
 * - `expectUnchanged`: if one of these values has changed, nothing is sent. Compare only what the request overwrites, and what the
 *   user has decided by: the exchange also changes records itself. For bots, `defineBotChange` does that.
 *
 *       precondition: expectUnchanged({
 *         displayed: alert.price,
 *         load: () => fetchAlert(alert.id).pipe(map(({ price }) => price)),
 *       })
 *
 * - `noPrecondition`: no change elsewhere can make the request wrong. State why, for readers of the code.
 *
 * `displayed` is what the form displayed, not the latest record: keep the record with which the form opened. If nothing is sent,
 * the user is told, and forms with `key={useFormKey(lockKey)}` (the `lockKey` of the change) start again. For the new values to
 * appear there, `load` also has to update the record that the form displays, such as a cached query.
 */
export type Precondition = { reason: string } | { check: () => Observable<void> };

interface ExpectedValues<Values> {
  /** The values that the form displayed. */
  displayed: Values;
  /** Loads the same values again; `undefined` if the record is gone. */
  load: () => Observable<Values | undefined>;
}

/** Excludes texts such as "" and "007", which `Number` would also convert. */
const isNumeric = (value: unknown): value is Numeric =>
  typeof value === 'number' ? Number.isFinite(value) : /^-?(0|[1-9]\d*)(\.\d+)?$/.test(String(value));

/** Compares plain data. Numbers can be texts: "70" and "70.00" are the same. */
export const isSame = (one: unknown, other: unknown): boolean => {
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]));
  if (isNumeric(one) && isNumeric(other)) return new SafeDecimal(one).equals(other);
  return Object.is(one ?? undefined, other ?? undefined);
};

/**
 * Sends nothing if a value has changed since it was displayed. `isStillAcceptable`: for values that may change to some extent, or
 * to the user's advantage.
 */
export const expectUnchanged = <Values>({
  displayed,
  load,
  isStillAcceptable = isSame,
}: ExpectedValues<Values> & { isStillAcceptable?: (now: Values, seen: Values) => boolean }) => ({
  check: () =>
    load().pipe(
      map((now) => {
        const isAcceptable = now === undefined ? displayed === undefined : isStillAcceptable(now, displayed);
        if (!isAcceptable) throw new OutdatedError();
      }),
    ),
});

export const noPrecondition = (reason: string) => ({ reason });
