import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualOrderConvertInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/terms';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { investOwn } from './investOwn';

/** What lent money has earned is the user's now; the next step is one with their own. */
export default function TrialCollectedSheet({ order, onDone }: { order: DualOrder; onDone: () => void }) {
  const { st, num, money } = useDualWords();
  const { profit, profitCoin } = getDualOrderConvertInfo(order, num);
  const goOn = () => {
    onDone();
    investOwn();
  };
  return (
    <SheetFrame
      title={st('dual_trial_yours', { amount: money(profit, profitCoin) })}
      actions={[
        { text: st('got_it_title'), onPress: onDone },
        { text: st('dual_trial_own'), onPress: goOn },
      ]}
    >
      {st('dual_trial_yours_text')}
    </SheetFrame>
  );
}
