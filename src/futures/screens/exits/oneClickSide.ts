import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TPOrSLParams, tpslValueShortcut } from '../../oneClick/TPSLParams';
import type { ExitMode } from '../../exit/TPSLUtils';

/** One side as its form holds it: percents are typed as such, and a loss without its sign. */
export interface TypedExit {
  by: 'price' | 'percent' | 'profit' | 'trailing';
  text: string;
  /** The return, in percent, from which a trailing one watches the price; at once without it. */
  from?: string;
}

const partOf = (percent: Numeric) => new SafeDecimal(percent).div(100);
const percentOf = (part: Numeric = 0) => new SafeDecimal(part).abs().times(100).toFixed();

/** What is set already, to be changed. A stop that secures a profit is a loss below 0. */
export const typedExitOf = (mode: ExitMode, side?: TPOrSLParams): TypedExit => {
  const value = tpslValueShortcut(side) ?? '';
  if (side?.mode === 'simple_trailing') {
    const { draw_down, trigger_rate } = side.trailing ?? {};
    return {
      by: 'trailing',
      text: draw_down ? percentOf(draw_down) : '',
      from: trigger_rate ? percentOf(trigger_rate) : undefined,
    };
  }
  if (side?.mode === 'simple_rate') {
    const percent = new SafeDecimal(value).times(mode === 'tp' ? 100 : -100);
    return { by: 'percent', text: value && percent.toFixed() };
  }
  return { by: side?.mode === 'simple_amount' ? 'profit' : 'price', text: value };
};

/** As one-click positions keep it: what closes with a loss has a rate or an amount below 0. An empty form sets nothing. */
export const oneClickSideOf = (mode: ExitMode, { by, text, from }: TypedExit): TPOrSLParams => {
  // Zero is what an empty or half-typed field reads as, and would close at once.
  if (!Number(text)) return {};
  if (by === 'trailing')
    return {
      mode: 'simple_trailing',
      trailing: {
        draw_down: partOf(text).toFixed(),
        ...(Number(from) > 0 && { trigger_rate: partOf(from ?? 0).toFixed() }),
      },
    };
  if (by === 'price') return { mode: 'simple_price', details: [{ value: text }] };
  if (by === 'profit') return { mode: 'simple_amount', details: [{ value: text }] };
  return {
    mode: 'simple_rate',
    details: [
      {
        value: partOf(text)
          .times(mode === 'tp' ? 1 : -1)
          .toFixed(),
      },
    ],
  };
};
