import { defer, switchMap } from 'rxjs';
import type { Tools } from '@/change/change';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { doStake, doStakeBatch } from '@/earn/requests/changes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { findRecord } from './changeEarn';

/** What goes into a product, or comes back. */
export interface Line {
  product: Pick<EarnProduct, 'product_id' | 'coin'>;
  amount: Numeric;
}

export interface Order {
  coin: string;
  product_id: string;
  amount: string;
}

/** Lines without an amount are none: nothing is sent for them. */
export const ordersOf = (lines: readonly Line[]): Order[] =>
  lines
    .map(({ product: { coin, product_id }, amount }) => ({
      coin,
      product_id,
      amount: new SafeDecimal(amount).toFixed(),
    }))
    .filter(({ amount }) => new SafeDecimal(amount).greaterThan(0));

/** The id of an order in a batch: always the same for the same batch, so that both are known again. */
const idOfPart = (id: string, index: number): string => {
  const last = (Number.parseInt(id.slice(-2), 16) + index + 1) % 256;
  return id.slice(0, -2) + last.toString(16).padStart(2, '0');
};

/**
 * Puts money into products: one order, or several that go through together. Those of a composite product always do: when an
 * answer was lost, the next try may spread the money over others.
 */
export const sendStakes = (
  send: Tools['send'],
  tag: StakingModuleTag,
  orders: readonly Order[],
  { repeat = false, compositeId }: { repeat?: boolean; compositeId?: string } = {},
): Promise<unknown> => {
  const [first] = orders;
  if (!first) return Promise.resolve();
  if (orders.length === 1 && compositeId === undefined)
    return send<unknown>(
      (unique_id) => doStake({ ...first, unique_id, repeat, module_tag: tag }),
      (sent) => findRecord(tag, 'stake', first, sent),
      { name: 'stake', createsRecord: true },
    );
  const lockKey = `earn/batch/${compositeId ?? first.product_id}`;
  return send<unknown>(
    (unique_id) =>
      defer(() => saveValueBefore(lockKey, unique_id, `${first.product_id} ${first.amount}`)).pipe(
        switchMap(() =>
          doStakeBatch({
            unique_id,
            orders: orders.map((order, i) => ({ ...order, unique_id: idOfPart(unique_id, i), repeat })),
            module_tag: tag,
          }),
        ),
      ),
    ({ id, since }) => {
      const [product_id = first.product_id, amount = first.amount] =
        valueBeforeRequest(lockKey, id)?.split(' ') ?? [];
      const sent = { id: idOfPart(id, 0), since };
      return findRecord(tag, 'stake', { product_id, amount }, sent, compositeId);
    },
    { name: 'stake', createsRecord: true },
  );
};
