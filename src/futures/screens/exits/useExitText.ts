import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type Exit, type Holding, isSet } from '@/futures/exits/exit';

/** Words an exit in the way in which it was set; "--" where nobody tells whether it is. */
export const useExitText = ({ precision }: Pick<Holding['symbol'], 'precision'>, coin: string) => {
  const st = useStr();
  const num = useNum();
  return (exit: Exit | undefined): string => {
    if (!exit) return '--';
    const { mode, by, value, from, hasBegun } = exit;
    if (!isSet(exit)) return st('not_set');
    const percent = (of: number, sign?: 'always') => num(of / 100, { style: 'percent', precision: 2, sign });
    const gain = Number(value) * (mode === 'tp' ? 1 : -1);
    if (by === 'percent') return percent(gain, 'always');
    if (by === 'amount') return `${num(gain, { sign: 'always' })} ${coin}`;
    if (by === 'price') return num(value, { precision, subscriptZeros: true });
    const turn = percent(Number(value));
    // One that follows the price already has its start behind it.
    return Number(from) && !hasBegun
      ? st('one_click_trailing_from', { turn, from: percent(Number(from), 'always') })
      : st('one_click_trailing', { turn });
  };
};
