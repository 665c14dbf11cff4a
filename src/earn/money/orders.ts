import { defer, map, switchMap } from 'rxjs';
import { CancelledSince, type ChangeTools } from '@/change/change';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import { doStake, doStakeBatch } from '@/earn/requests/changes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { findRecord } from './changeEarn';

/** An amount to invest in a product, or to redeem from it. */
export interface Line {
  product: Pick<EarnProduct, 'product_id' | 'coin'>;
  amount: Numeric;
}

/** A line in the format of requests. */
export interface Order {
  coin: string;
  product_id: string;
  amount: string;
}

/** Converts lines to orders, without those that have no amount. */
export const ordersOf = (lines: readonly Line[]): Order[] =>
  lines
    .map(({ product: { coin, product_id }, amount }) => ({
      coin,
      product_id,
      amount: new SafeDecimal(amount).toFixed(),
    }))
    .filter(({ amount }) => new SafeDecimal(amount).greaterThan(0));

/** Id of an order in a batch: the UUID of the batch with another last byte. So a repeated batch has the same ids. */
const orderIdInBatch = (id: string, index: number): string => {
  const lastByte = (Number.parseInt(id.slice(-2), 16) + index + 1) % 256;
  return id.slice(0, -2) + lastByte.toString(16).padStart(2, '0');
};

interface InvestmentOptions {
  /** Whether the money is locked for another term at the end of each one. */
  repeat?: boolean;
  /** The portfolio, if the orders are for its parts. */
  portfolioId?: string;
}

const sendSingleOrder = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  order: Order,
  repeat: boolean,
): Promise<unknown> =>
  send<unknown>(
    (unique_id) => doStake({ ...order, unique_id, repeat, module_tag: tag }),
    // Only called if the response is lost: searches the user's records for the investment, so that it isn't sent twice.
    (sentRequest) =>
      findRecord(tag, 'stake', order, sentRequest).pipe(
        // `left_amount` is 0 if the user has redeemed the whole investment since. If the user taps again, this means a new
        // investment, so `CancelledSince` lets the app send it. The server can omit the field.
        map((found) => (found && Number(found.left_amount) === 0 ? new CancelledSince(found) : found)),
      ),
    { name: 'stake', createsRecord: true },
  );

/**
 * Sends orders that succeed or fail as a whole. After a lost response, the record of the first order proves that the batch has
 * arrived. A retry can have another first order, so the one that was sent is stored on the device.
 */
const sendBatch = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  orders: readonly [Order, ...Order[]],
  { repeat, portfolioId }: InvestmentOptions & { repeat: boolean },
): Promise<unknown> => {
  const [firstOrder] = orders;
  const batchKey = `earn/batch/${portfolioId ?? firstOrder.product_id}`;
  const saveFirstOrder = (batchId: string) =>
    saveRequestValue(batchKey, batchId, `${firstOrder.product_id} ${firstOrder.amount}`);
  const readSentFirstOrder = (batchId: string) => {
    const savedFields = readRequestValue(batchKey, batchId)?.split(' ') ?? [];
    const [product_id = firstOrder.product_id, amount = firstOrder.amount] = savedFields;
    return { product_id, amount };
  };
  return send<unknown>(
    (unique_id) =>
      defer(() => saveFirstOrder(unique_id)).pipe(
        switchMap(() =>
          doStakeBatch({
            unique_id,
            orders: orders.map((order, i) => ({ ...order, unique_id: orderIdInBatch(unique_id, i), repeat })),
            module_tag: tag,
          }),
        ),
      ),
    // Only called if the response is lost, like the search for a single order.
    ({ id, since }) => {
      const sentFirstOrder = { id: orderIdInBatch(id, 0), since };
      return findRecord(tag, 'stake', readSentFirstOrder(id), sentFirstOrder, portfolioId);
    },
    { name: 'stake', createsRecord: true },
  );
};

/**
 * Invests in products, with a single order or a batch. Parts of a portfolio are always sent as a batch, even a single one: a retry
 * can distribute the money differently, and only a batch stores what was sent first.
 */
export const sendInvestments = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  [firstOrder, ...otherOrders]: readonly Order[],
  { repeat = false, portfolioId }: InvestmentOptions = {},
): Promise<unknown> => {
  if (!firstOrder) return Promise.resolve();
  if (!otherOrders.length && portfolioId === undefined) return sendSingleOrder(send, tag, firstOrder, repeat);
  return sendBatch(send, tag, [firstOrder, ...otherOrders], { repeat, portfolioId });
};
