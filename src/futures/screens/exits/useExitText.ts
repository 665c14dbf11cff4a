import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type Exit, type Holding, isExitSet } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import type { ExitUnitName } from '@/futures/exits/exitUnits';

/** Describes an exit in the unit in which it was set; "--" if it or its value is unknown. `coin`: the margin's, for amounts. */
export const useExitText = ({ precision }: Pick<Holding['symbol'], 'precision'>, coin: string) => {
  const st = useStr();
  const num = useNum();
  /** 5 reads "5%". */
  const percent = (percentage: number, sign?: 'always') =>
    num(percentage / 100, { style: 'percent', precision: 2, sign });
  return (exit: Exit | undefined): string => {
    if (!exit || (exit.isUnclear && !isExitSet(exit))) return '--';
    const { mode, by, value, from, hasBegun } = exit;
    if (!isExitSet(exit)) return st('not_set');
    // A stop-loss states its loss as a positive number.
    const signedValue = Number(value) * (exitModes[mode].takesProfit ? 1 : -1);
    const trailingText = () => {
      const turn = percent(Number(value));
      // `from`: return from which the exit trails the price. It no longer matters once the exit has begun to.
      return Number(from) && !hasBegun
        ? st('one_click_trailing_from', { turn, from: percent(Number(from), 'always') })
        : st('one_click_trailing', { turn });
    };
    const texts: Record<ExitUnitName, () => string> = {
      price: () => num(value, { precision, subscriptZeros: true }),
      percent: () => percent(signedValue, 'always'),
      amount: () => `${num(signedValue, { sign: 'always' })} ${coin}`,
      trailing: trailingText,
    };
    return texts[by]();
  };
};
