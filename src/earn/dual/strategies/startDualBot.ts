import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { dualWishOf, investDual } from '@/earn/dual/orders/investDual';
import { confirmChangedAnnualized, isPrice } from '@/earn/dual/orders/requote';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { earnLockKey } from '@/earn/money/changeEarn';
import { createDualBot, type DualBotChoice } from './createOrder';
import { findDualBot, hasClosed } from './findDualBot';
import { strategies } from './strategies';

/** Whether a choice makes no bot: a sale that isn't repeated is one investment, as if it were made by hand. */
export const isOneSale = ({
  kind,
  product,
  reinvests,
}: Pick<DualBotChoice, 'kind' | 'product' | 'reinvests'>): boolean =>
  product.dual_type === DualCoinType.base && !strategies[kind].isCycle && !reinvests;

const saleOf = ({ product, amount }: DualBotChoice) => ({
  product,
  amount,
  investTag: DualInvestTag.autoManualTakeProfit,
});

/** By what the next try is known as the same: rates move by themselves. */
export const dualBotWishOf = (chosen: DualBotChoice): unknown => {
  if (isOneSale(chosen)) return dualWishOf(saleOf(chosen));
  const { product, ...choice } = chosen;
  return [product.product_id, choice];
};

/**
 * Starts what was chosen: a bot, or one sale. If its product pays something else by now, the user is asked first. Who copies a
 * bot has read what its leader gets: `isLeaderShareUnchanged` looks whether that still holds.
 */
export const startDualBot = (
  chosen: DualBotChoice,
  tell: (end: ChangeOutcome) => void,
  isLeaderShareUnchanged?: () => Observable<boolean>,
): Promise<ChangeOutcome> => {
  if (isOneSale(chosen)) return investDual(saleOf(chosen), tell);
  const { product, amount } = chosen;
  return change({
    lockKey: earnLockKey(product.product_id),
    what: 'earn.startDualBot',
    choice: chosen,
    basis: basisNotDeclared,
    dedupeBy: dualBotWishOf,
    steps: async (choice, { check, send }) => {
      if (isLeaderShareUnchanged) await check(isLeaderShareUnchanged);
      const made = await send<unknown>(
        (once, agreed) => createDualBot(choice, once, isPrice(agreed) ? agreed : undefined),
        (sent) => findDualBot(choice, sent),
        { answerTo: confirmChangedAnnualized(product, amount), createsRecord: true },
      );
      if (hasClosed(made)) throw { message: $st('dual_cancelled') };
    },
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
};
