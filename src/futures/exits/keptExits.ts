import { type Data, flagOf, recordsOf, textOf, writtenDataOf } from '@/network/answer/fields';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { type Exit, type ExitMode, type Exits, isSet, noExits } from './exit';

// Exits of one-click positions as their service keeps them. Prices are the pair's own.

const modes = {
  price: 'simple_price',
  percent: 'simple_rate',
  amount: 'simple_amount',
  trailing: 'simple_trailing',
} as const;
const sides = { tp: 'profit', sl: 'loss' } as const;
const ways = ['price', 'percent', 'amount', 'trailing'] as const;

/** Returns travel as parts of 1, and a loss below 0. */
const unitOf = ({ mode, by }: Pick<Exit, 'mode' | 'by'>): number => {
  if (by === 'price') return 1;
  return (by === 'amount' ? 1 : 0.01) * (mode === 'sl' && by !== 'trailing' ? -1 : 1);
};
const keptValue = (exit: Exit, typed = '0') => new SafeDecimal(typed).times(unitOf(exit)).toFixed();

/** What closes a whole position is kept by itself. */
const keptWhole = (exit: Exit) => {
  const { by, value, from, quantity: amount, slippage, isAdvised = false } = exit;
  const turn = {
    draw_down: keptValue(exit, value),
    ...(Number(from) > 0 && { trigger_rate: keptValue(exit, from) }),
  };
  return {
    mode: modes[by],
    ...(by === 'trailing' ? { trailing: turn } : { details: [{ value: keptValue(exit, value) }] }),
    ...(amount && { amount: FormatNumStr(amount) }),
    ...(Number(slippage) > 0 && { slippage, is_ai_slippage: isAdvised }),
  };
};

/** Both as one text; empty when nothing is set. */
export const keptExits = (exits: readonly Exit[]): string => {
  const kept = exits.filter(isSet).map((exit) => [sides[exit.mode], keptWhole(exit)]);
  return kept.length ? JSON.stringify({ ...Object.fromEntries(kept), version: 'v2' }) : '';
};

/** What closes a part is one of a list. */
export const keptPart = (exit: Exit) => {
  const { mode, by, value, from, quantity: amount, slippage = '0', isAdvised = false } = exit;
  return {
    conf_type: sides[mode],
    mode: modes[by],
    value: keptValue(exit, value),
    ...(by === 'trailing' && { trigger_rate: keptValue(exit, from) }),
    amount: FormatNumStr(amount),
    slippage,
    is_ai_slippage: isAdvised,
  };
};

/** Reads an exit from either of these forms. Other clients can keep a mode without a value. */
const readExit = (mode: ExitMode, kept: Data): Exit => {
  const empty = noExits[mode === 'tp' ? 0 : 1];
  const by = ways.find((way) => modes[way] === kept.mode) ?? 'price';
  const [detail = kept] = recordsOf(kept.details);
  const { draw_down = kept.value, trigger_rate = kept.trigger_rate } = isRecord(kept.trailing)
    ? kept.trailing
    : {};
  const typed = (value: unknown) => new SafeDecimal(textOf(value) ?? 0).div(unitOf({ mode, by })).toFixed();
  const value = typed(by === 'trailing' ? draw_down : detail.value);
  if (!kept.mode || !Number(value)) return empty;
  const [id, quantity, slippage] = [kept.id, kept.amount, kept.slippage].map(textOf);
  return {
    mode,
    by,
    value,
    ...(by === 'trailing' && Number(trigger_rate) > 0 && { from: typed(trigger_rate) }),
    ...(Number(quantity) && { quantity }),
    ...(Number(slippage) && { slippage, isAdvised: flagOf(kept.is_ai_slippage) }),
    ...(id && { id }),
  };
};

/** An empty text, or null, says that there are none. Nothing where nothing is told of them. */
export const readExits = (kept: unknown): Exits | undefined => {
  if (kept === undefined) return undefined;
  const { profit, loss } = writtenDataOf(kept);
  return [readExit('tp', writtenDataOf(profit)), readExit('sl', writtenDataOf(loss))];
};

export const readPart = (kept: Data): Exit => readExit(kept.conf_type === 'loss' ? 'sl' : 'tp', kept);

/** Those of the whole position are listed too, marked with `is_from_v2`: they are read by `readExits`. */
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
