import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { dualDedupeKeyOf, investDual } from '@/earn/dual/orders/investDual';
import { confirmChangedAnnualized, isDualPrice } from '@/earn/dual/orders/requote';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { earnLockKey } from '@/earn/money/changeEarn';
import { createDualBot, type DualBotChoice } from './createOrder';
import { findDualBot, isBotClosed } from './findDualBot';
import { strategies } from './strategies';

/** Whether the choice is a single investment instead of a bot: a sale without reinvestment. */
export const isSingleSale = ({
  kind,
  product,
  reinvests,
}: Pick<DualBotChoice, 'kind' | 'product' | 'reinvests'>): boolean =>
  product.dual_type === DualCoinType.base && !strategies[kind].isCycle && !reinvests;

const toSingleSale = ({ product, amount }: DualBotChoice) => ({
  product,
  amount,
  investTag: DualInvestTag.autoManualTakeProfit,
});

/** Key that identifies a repeated request. Rates are left out, as they change all the time. */
export const dualBotDedupeKeyOf = (chosen: DualBotChoice): unknown => {
  if (isSingleSale(chosen)) return dualDedupeKeyOf(toSingleSale(chosen));
  const { product, ...choice } = chosen;
  return [product.product_id, choice];
};

/**
 * Creates the chosen bot or single sale. If the rate of its product has changed meanwhile, the user is asked first. For copied
 * bots, `isLeaderShareUnchanged` checks that the leader's profit share is still the one that the user has read.
 */
export const startDualBot = (
  chosen: DualBotChoice,
  tell: (outcome: ChangeOutcome) => void,
  isLeaderShareUnchanged?: () => Observable<boolean>,
): Promise<ChangeOutcome> => {
  if (isSingleSale(chosen)) return investDual(toSingleSale(chosen), tell);
  const { product, amount } = chosen;
  return change({
    lockKey: earnLockKey(product.product_id),
    kind: 'earn.startDualBot',
    choice: chosen,
    precondition: noPrecondition('the request contains the confirmed rate'),
    dedupeBy: dualBotDedupeKeyOf,
    steps: async (choice, { check, send }) => {
      if (isLeaderShareUnchanged) await check(isLeaderShareUnchanged);
      const created = await send<unknown>(
        (once, agreed) => createDualBot(choice, once, isDualPrice(agreed) ? agreed : undefined),
        (sent) => findDualBot(choice, sent),
        { answerTo: confirmChangedAnnualized(product, amount), createsRecord: true },
      );
      if (isBotClosed(created)) throw { message: $st('dual_cancelled') };
    },
    onOutcome: (outcome) => {
      refreshDual();
      tell(outcome);
    },
  });
};
