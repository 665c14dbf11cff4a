import { type Data, flagOf, recordsOf, textOf, writtenDataOf } from '@/network/answer/fields';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { type Exit, type ExitMode, type Exits, isSet, noExits } from './exit';
import { type ExitUnitName, exitUnits } from './exitUnits';

// Exits in the format of the service for one-click positions. Prices are those of the traded pair.

interface Format {
  mode: string;
  /** The service's value of a typed 1. */
  factor: number;
  /** Losses are negative. */
  isSigned: boolean;
}

const formats: Record<ExitUnitName, Format> = {
  price: { mode: 'simple_price', factor: 1, isSigned: false },
  percent: { mode: 'simple_rate', factor: 0.01, isSigned: true },
  amount: { mode: 'simple_amount', factor: 1, isSigned: true },
  trailing: { mode: 'simple_trailing', factor: 0.01, isSigned: false },
};
const sides = { tp: 'profit', sl: 'loss' } as const;

const isUnitName = (name: string): name is ExitUnitName => name in formats;
const unitNameOf = (mode: unknown): ExitUnitName =>
  Object.keys(formats)
    .filter(isUnitName)
    .find((name) => formats[name].mode === mode) ?? 'price';

const unitOf = ({ mode, by }: Pick<Exit, 'mode' | 'by'>): number => {
  const { factor, isSigned } = formats[by];
  return mode === 'sl' && isSigned ? -factor : factor;
};
const keptValue = (exit: Exit, typed = '0') => new SafeDecimal(typed).times(unitOf(exit)).toFixed();

/** An exit of the whole position. */
const keptWhole = (exit: Exit) => {
  const { by, value, from, quantity: amount, slippage, isAdvised = false } = exit;
  const turn = {
    draw_down: keptValue(exit, value),
    ...(Number(from) > 0 && { trigger_rate: keptValue(exit, from) }),
  };
  return {
    mode: formats[by].mode,
    ...(exitUnits[by].isTrailing ? { trailing: turn } : { details: [{ value: keptValue(exit, value) }] }),
    ...(amount && { amount: FormatNumStr(amount) }),
    ...(Number(slippage) > 0 && { slippage, is_ai_slippage: isAdvised }),
  };
};

/** Serializes take-profit and stop-loss. Empty if neither is set. */
export const keptExits = (exits: readonly Exit[]): string => {
  const kept = exits.filter(isSet).map((exit) => [sides[exit.mode], keptWhole(exit)]);
  return kept.length ? JSON.stringify({ ...Object.fromEntries(kept), version: 'v2' }) : '';
};

/** Serializes an exit of a part of the position. A position can have several. */
export const keptPart = (exit: Exit) => {
  const { mode, by, value, from, quantity: amount, slippage = '0', isAdvised = false } = exit;
  return {
    conf_type: sides[mode],
    mode: formats[by].mode,
    value: keptValue(exit, value),
    ...(exitUnits[by].isTrailing && { trigger_rate: keptValue(exit, from) }),
    amount: FormatNumStr(amount),
    slippage,
    is_ai_slippage: isAdvised,
  };
};

/** Parses an exit in either format. Other clients can store a mode without a value. */
const readExit = (mode: ExitMode, kept: Data): Exit => {
  const empty = noExits[mode === 'tp' ? 0 : 1];
  const by = unitNameOf(kept.mode);
  const { isTrailing } = exitUnits[by];
  const [detail = kept] = recordsOf(kept.details);
  const { draw_down = kept.value, trigger_rate = kept.trigger_rate } = isRecord(kept.trailing)
    ? kept.trailing
    : {};
  const typed = (value: unknown) => new SafeDecimal(textOf(value) ?? 0).div(unitOf({ mode, by })).toFixed();
  const value = typed(isTrailing ? draw_down : detail.value);
  if (!kept.mode || !Number(value)) return empty;
  const [id, quantity, slippage] = [kept.id, kept.amount, kept.slippage].map(textOf);
  return {
    mode,
    by,
    value,
    ...(isTrailing && Number(trigger_rate) > 0 && { from: typed(trigger_rate) }),
    ...(Number(quantity) && { quantity }),
    ...(Number(slippage) && { slippage, isAdvised: flagOf(kept.is_ai_slippage) }),
    ...(id && { id }),
  };
};

/** Parses the exits of the whole position. Empty text or null means none. Undefined if the server omits the field. */
export const readExits = (kept: unknown): Exits | undefined => {
  if (kept === undefined) return undefined;
  const { profit, loss } = writtenDataOf(kept);
  return [readExit('tp', writtenDataOf(profit)), readExit('sl', writtenDataOf(loss))];
};

export const readPart = (kept: Data): Exit => readExit(kept.conf_type === 'loss' ? 'sl' : 'tp', kept);

/** Parses partial exits. The list also contains exits of the whole position, marked `is_from_v2`: see `readExits`. */
const readList = (mode: ExitMode, list: unknown): Exit[] =>
  recordsOf(list)
    .filter(({ is_from_v2 }) => !flagOf(is_from_v2))
    .map((part) => readExit(mode, part))
    .filter(isSet);

export const readParts = (kept: unknown): readonly Exit[] | undefined => {
  if (kept === undefined) return undefined;
  const { profit_conf_list, loss_conf_list } = writtenDataOf(kept);
  return [...readList('tp', profit_conf_list), ...readList('sl', loss_conf_list)];
};
