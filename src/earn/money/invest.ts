import { basisNotDeclared } from '@/change/basis';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { checkAsShown } from './asShown';
import { changeEarn } from './changeEarn';
import { investedDone } from './investedDone';
import { type Line, ordersOf, sendStakes } from './orders';
import { reportEarnOutcome } from './reportEarnOutcome';

interface Investment {
  tag: StakingModuleTag;
  /** The product as its user has read it. */
  seen: EarnProduct;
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
  tell?: (end: ChangeOutcome) => void;
}

/** Puts money into products. */
export const invest = async ({
  tag,
  seen,
  lines,
  compositeId,
  spread,
  repeat = false,
  tell,
}: Investment): Promise<ChangeOutcome> => {
  const orders = ordersOf(lines);
  const productId = compositeId ?? orders[0]?.product_id;
  if (!orders.length || !productId) return { end: 'stopped', done: 0 };
  return changeEarn<{ orders: typeof orders; repeat: boolean }, unknown>({
    productId,
    what: 'earn.invest',
    choice: { orders, repeat },
    basis: basisNotDeclared,
    // The switch for another term is off again when a form is opened anew: the money is the same.
    dedupeBy: (chosen) => spread ?? chosen.orders,
    steps: async (chosen, { check, send }) => {
      await check(() => checkAsShown({ tag, seen, into: chosen.orders }));
      return sendStakes(send, tag, chosen.orders, { repeat: chosen.repeat, compositeId });
    },
    tell: tell ?? reportEarnOutcome('Invest', investedDone(tag, seen, orders)),
  });
};
