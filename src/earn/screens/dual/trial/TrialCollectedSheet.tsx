import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualOrderConvertInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { openOwnInvestments } from './openOwnInvestments';

/** Confirms that the profit of the trial money was paid out, and suggests investing the user's own money. */
export default function TrialCollectedSheet({ order, onDone }: { order: DualOrder; onDone: () => void }) {
  const { st, num, amountText } = useDualTexts();
  const { profit, profitCoin } = getDualOrderConvertInfo(order, num);
  const openProducts = () => {
    onDone();
    openOwnInvestments();
  };
  return (
    <SheetFrame
      title={st('dual_trial_yours', { amount: amountText(profit, profitCoin) })}
      actions={[
        { text: st('got_it_title'), onPress: onDone },
        { text: st('dual_trial_own'), onPress: openProducts },
      ]}
    />
  );
}
