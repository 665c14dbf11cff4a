import { useTranslators } from '@/base/texts/numbers';
import { type Exit, type Holding, isSet } from '../../exits/exit';

/** Words an exit in the way in which it was set; "--" for none. */
export const useExitText = ({ precision }: Pick<Holding['symbol'], 'precision'>, coin: string) => {
  const { $st, $num } = useTranslators();
  return (exit: Exit): string => {
    const { mode, by, value, from } = exit;
    if (!isSet(exit)) return '--';
    const percent = (of: number, sign?: 'always') => $num(of / 100, { style: 'percent', precision: 2, sign });
    const gain = Number(value) * (mode === 'tp' ? 1 : -1);
    if (by === 'percent') return percent(gain, 'always');
    if (by === 'amount') return `${$num(gain, { sign: 'always' })} ${coin}`;
    if (by === 'price') return $num(value, { precision, subscriptZeros: true });
    const turn = percent(Number(value));
    return Number(from)
      ? $st('one_click_trailing_from', { turn, from: percent(Number(from), 'always') })
      : $st('one_click_trailing', { turn });
  };
};
