import { map } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { earnInWork } from '../../money/changeEarn';
import { DualCoinMgrAPI, type ManagedProduct } from './DualCoinMgrAPI';
import { refreshDual } from '../refreshDual';

const { invest, redeem, entrustInvest, queryProducts, queryEntrustProducts } = DualCoinMgrAPI;
const ways = {
  invest: { send: invest, read: queryProducts, sign: 1 },
  redeem: { send: redeem, read: queryProducts, sign: -1 },
  entrustInvest: { send: entrustInvest, read: queryEntrustProducts, sign: 1 },
} as const;

/** Puts money into a managed product, or takes it out. After a lost answer, what the user has in it tells. */
export const changeManaged = (
  what: keyof typeof ways,
  { product_id, amount: before }: ManagedProduct,
  amount: string,
  done: string,
): Promise<End> => {
  const { send, read, sign } = ways[what];
  const expected = new SafeDecimal(amount).times(sign).plus(before);
  return change({
    thing: earnInWork(product_id),
    what,
    choice: { product_id, amount },
    steps: (choice, tools) =>
      tools.send<unknown>(
        (once) => send(choice.product_id, choice.amount, once),
        () =>
          read().pipe(
            map((products) =>
              products.find(
                (product) => product.product_id === product_id && expected.equals(product.amount),
              ),
            ),
          ),
      ),
    tell: (end) => {
      refreshDual();
      tellEnd(done)(end);
    },
  });
};
