import type { End } from '@/component/change/tellEnd';
import type { BonusCoupon, StakingModuleTag } from '../terms';
import { changeEarn, doneText, tellEarn } from './changeEarn';
import { sendCoupon } from './coupon';
import { type Done, followUp, tellMissed } from './followUp';
import { type Line, ordersOf, sendStakes } from './orders';

interface Investment {
  tag: StakingModuleTag;
  /** Several go through together. Those without an amount are left out. */
  lines: readonly Line[];
  /** The composite product whose parts the lines are. */
  compositeId?: string;
  /**
   * What the app has spread over the lines by rates and quotas, which move: the same amount once more is the same investment.
   */
  spread?: string;
  /** Locks the money for another term at the end of each. */
  repeat?: boolean;
  /** Applied to the product once the money is in. */
  coupon?: Pick<BonusCoupon, 'txid'>;
  tell?: (end: End<Done>) => void;
}

const tellInvested = (tag: StakingModuleTag) => (end: End<Done>) => {
  tellEarn('Invest', doneText(tag, 'Invest'))(end);
  tellMissed(end, 'Invest');
};

/** Puts money into products. */
export const invest = async ({
  tag,
  lines,
  compositeId,
  spread,
  repeat = false,
  coupon,
  tell = tellInvested(tag),
}: Investment): Promise<End<Done>> => {
  const orders = ordersOf(lines);
  const productId = compositeId ?? orders[0]?.product_id;
  if (!orders.length || !productId) return { end: 'stopped', done: 0 };
  return changeEarn<{ orders: typeof orders; repeat: boolean }, Done>({
    productId,
    what: 'invest',
    choice: { orders, repeat },
    sameBy: spread === undefined ? undefined : () => spread,
    steps: async (chosen, { send }) => {
      await sendStakes(send, tag, chosen.orders, {
        repeat: chosen.repeat,
        isComposite: compositeId !== undefined,
      });
      return coupon ? followUp(() => sendCoupon(send, coupon.txid, productId, tag)) : {};
    },
    tell,
  });
};
