import { map } from 'rxjs';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { refreshDual } from '@/earn/dual/refreshDual';
import { earnLockKey } from '@/earn/money/changeEarn';
import { hasRateDropped } from '@/earn/money/displayedTerms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { DualCoinMgrAPI, type ManagedProduct } from './DualCoinMgrAPI';

const { invest, redeem, entrustInvest, queryProducts, queryEntrustProducts } = DualCoinMgrAPI;
/**
 * `read` loads the products with their invested amounts. Entrusted investments are managed by a third party, and can't be
 * redeemed.
 */
const operations = {
  invest: { send: invest, read: queryProducts, isInvestment: true },
  redeem: { send: redeem, read: queryProducts, isInvestment: false },
  entrustInvest: { send: entrustInvest, read: queryEntrustProducts, isInvestment: true },
} as const;

/** Key that identifies a repeated request. */
export const managedDedupeKeyOf = (
  operation: keyof typeof operations,
  { product_id }: Pick<ManagedProduct, 'product_id'>,
  amount: string | undefined,
) => ({ what: operation, product_id, amount });

/**
 * Invests in a managed product, or redeems from it. Investments are only sent if the yearly rate (`apr`) hasn't dropped since the
 * user saw it.
 */
export const changeManaged = (
  operation: keyof typeof operations,
  { product_id, amount: amountBefore, apr }: ManagedProduct,
  amount: string,
  successText: string,
): Promise<ChangeOutcome> => {
  const { send, read, isInvestment } = operations[operation];
  const lockKey = earnLockKey(product_id);
  const find = (products: readonly ManagedProduct[]) =>
    products.find((product) => product.product_id === product_id);
  const amountIn = (products: readonly ManagedProduct[]) => new SafeDecimal(find(products)?.amount ?? 0);
  return change<{ product_id: string; amount: string }, unknown>({
    lockKey,
    kind: `earn.manage/${operation}`,
    choice: { product_id, amount },
    precondition: isInvestment
      ? expectUnchanged({
          displayed: apr,
          load: () => read().pipe(map((products) => find(products)?.apr)),
          isStillAcceptable: (latestRate, displayedRate) => !hasRateDropped(latestRate, displayedRate),
        })
      : noPrecondition('takes out the typed amount'),
    dedupeBy: (choice) => managedDedupeKeyOf(operation, choice, choice.amount),
    steps: (choice, tools) =>
      // The change creates no record. If the invested amount is unchanged after a lost response, the request hasn't arrived.
      sendAndCompareValue(tools, {
        lockKey,
        read,
        figureOf: amountIn,
        displayedValue: new SafeDecimal(amountBefore),
        request: (requestId) => send(choice.product_id, choice.amount, requestId),
      }),
    onOutcome: (outcome) => {
      refreshDual();
      reportOutcome(successText)(outcome);
    },
  });
};
