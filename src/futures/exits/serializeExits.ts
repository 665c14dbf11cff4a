import {
  type Data,
  parseJsonRecord,
  toBoolean,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Exit, type ExitMode, type Exits, isExitSet, isSetOrUnclear } from './exit';
import { exitModes } from './exitModes';
import { type ExitUnitName, exitUnitNames, exitUnits } from './exitUnits';

// Converts the exits of one-click positions, which are take-profits and stop-losses, to and from the server's records. The server
// has two formats: one for exits that close the whole position, and one for those that close a part of it ("part exits").
//
// Prices are those of the traded pair.
//
// A trailing exit has no fixed price: once the return on the margin reaches `from`, it follows the price, and closes the position
// after a setback of `value`. All other exits close when `value` is reached.

/** The server's name of the unit. Its field is called `mode`, which in an `Exit` is take-profit or stop-loss. */
const storedUnitOf = ({ mode: storedUnit }: Data) => storedUnit;
const serializeUnit = ({ by }: Exit) => ({ mode: exitUnits[by].stored.unit });
/** Undefined for units that this version of the app doesn't support. */
const parseUnit = (stored: Data): ExitUnitName | undefined =>
  exitUnitNames.find((name) => exitUnits[name].stored.unit === storedUnitOf(stored));

/** Stored value ÷ entered value. A stop-loss of 10 % is stored as -0.1, so its factor is -0.01. */
const factorOf = ({ mode, by }: Pick<Exit, 'mode' | 'by'>): number => {
  const { factor, hasNegativeLosses } = exitUnits[by].stored;
  const isLoss = !exitModes[mode].takesProfit;
  return isLoss && hasNegativeLosses ? -factor : factor;
};
const storedValue = (exit: Exit, enteredValue = '0') =>
  new SafeDecimal(enteredValue).times(factorOf(exit)).toFixed();

/** Serializes an exit of the whole position. Its value is nested in `details`, or in `trailing`. */
const serializeWholeExit = (exit: Exit) => {
  const { by, value, from, quantity: amount, slippage, isRecommended = false } = exit;
  const trailing = {
    draw_down: storedValue(exit, value),
    ...(Number(from) > 0 && { trigger_rate: storedValue(exit, from) }),
  };
  return {
    ...serializeUnit(exit),
    ...(exitUnits[by].isTrailing ? { trailing } : { details: [{ value: storedValue(exit, value) }] }),
    ...(amount && { amount: FormatNumStr(amount) }),
    ...(Number(slippage) > 0 && { slippage, is_ai_slippage: isRecommended }),
  };
};

/** Serializes take-profit and stop-loss. Empty if neither is set. */
export const serializeExits = (exits: readonly Exit[]): string => {
  const stored = exits
    .filter(isExitSet)
    .map((exit) => [exitModes[exit.mode].storedName, serializeWholeExit(exit)]);
  return stored.length ? JSON.stringify({ ...Object.fromEntries(stored), version: 'v2' }) : '';
};

/** Serializes an exit of a part of the position. A position can have several. Unlike above, unset values are sent as 0. */
export const serializePartExit = (exit: Exit) => {
  const { mode, by, value, from, quantity: amount, slippage = '0', isRecommended = false } = exit;
  return {
    conf_type: exitModes[mode].storedName,
    ...serializeUnit(exit),
    value: storedValue(exit, value),
    ...(exitUnits[by].isTrailing && { trigger_rate: storedValue(exit, from) }),
    amount: FormatNumStr(amount),
    slippage,
    is_ai_slippage: isRecommended,
  };
};

/** Parses the fields that both formats share. `value` and `from` are in different places, so the caller passes them. */
const parseExitFields = (
  mode: ExitMode,
  stored: Data,
  { value, from }: { value: unknown; from: unknown },
): Exit => {
  const by = parseUnit(stored);
  const [id, quantity, slippage] = [stored.id, stored.amount, stored.slippage].map(toOptionalText);
  const quantityAndId = { ...(Number(quantity) && { quantity }), ...(id && { id }) };
  // The exit exists, but this version of the app doesn't know its unit: the user can only cancel it.
  if (storedUnitOf(stored) && !by) return { mode, by: 'price', value: '', ...quantityAndId, isUnclear: true };
  // There is no exit. Other clients can store a unit without a value.
  if (!by || !Number(value)) return { mode, by: 'price', value: '' };
  const toEnteredValue = (figure: unknown) =>
    new SafeDecimal(toOptionalText(figure) ?? Number.NaN).div(factorOf({ mode, by })).toFixed();
  return {
    mode,
    by,
    value: toEnteredValue(value),
    ...(exitUnits[by].isTrailing && Number(from) > 0 && { from: toEnteredValue(from) }),
    ...(Number(slippage) && { slippage, isRecommended: toBoolean(stored.is_ai_slippage) }),
    ...quantityAndId,
  };
};

const parseWholeExit = (mode: ExitMode, stored: Data): Exit => {
  const [detail] = toRecordList(stored.details);
  const { draw_down, trigger_rate } = toRecordOrEmpty(stored.trailing);
  const by = parseUnit(stored);
  const isTrailing = by !== undefined && exitUnits[by].isTrailing;
  return parseExitFields(mode, stored, {
    value: isTrailing ? draw_down : detail?.value,
    from: trigger_rate,
  });
};

/**
 * Parses the exits of the whole position: always a take-profit and a stop-loss, without a value if it isn't set. Undefined if the
 * server omits them.
 */
export const parseExits = (stored: unknown): Exits | undefined => {
  if (stored === undefined) return undefined;
  const { profit, loss } = parseJsonRecord(stored);
  return [parseWholeExit('tp', parseJsonRecord(profit)), parseWholeExit('sl', parseJsonRecord(loss))];
};

/** Parses an exit of a part of the position. */
export const parsePartExit = (
  stored: Data,
  mode: ExitMode = stored.conf_type === 'loss' ? 'sl' : 'tp',
): Exit => parseExitFields(mode, stored, { value: stored.value, from: stored.trigger_rate });

/** Parses partial exits. The list also contains exits of the whole position, marked `is_from_v2`: see `parseExits`. */
const parsePartList = (mode: ExitMode, list: unknown): Exit[] =>
  toRecordList(list)
    .filter(({ is_from_v2 }) => !toBoolean(is_from_v2))
    .map((part) => parsePartExit(part, mode))
    .filter(isSetOrUnclear);

/** Parses the exits of parts of the position. Undefined if the server omits them. */
export const parsePartExits = (stored: unknown): readonly Exit[] | undefined => {
  if (stored === undefined) return undefined;
  const { profit_conf_list, loss_conf_list } = parseJsonRecord(stored);
  return [...parsePartList('tp', profit_conf_list), ...parsePartList('sl', loss_conf_list)];
};
