import { useTranslators } from '@/base/texts/numbers';
import { type Exit, type Holding, isSet } from '../../exits/exit';

/** Words an exit in the way in which it was set; "--" for none. */
export const useExitText = ({ precision }: Pick<Holding['symbol'], 'precision'>, coin: string) => {
  const { $st, $num } = useTranslators();
  return (exit: Exit): string => {
    const { mode, by, value } = exit;
    if (!isSet(exit)) return '--';
    const percent = (of: number) =>
      $num(of / 100, { style: 'percent', precision: 2, sign: by === 'trailing' ? undefined : 'always' });
    const gain = Number(value) * (mode === 'tp' ? 1 : -1);
    if (by === 'percent') return percent(gain);
    if (by === 'amount') return `${$num(gain, { sign: 'always' })} ${coin}`;
    if (by === 'price') return $num(value, { precision, subscriptZeros: true });
    return $st('one_click_trailing', { turn: percent(Number(value)) });
  };
};
