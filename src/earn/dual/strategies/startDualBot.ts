import { map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { findSent, type Sent } from '@/change/findSent';
import type { End } from '@/change/tellEnd';
import { isDCAutoOrder, isRedeemed } from '@/earn/dual/bot/autoState';
import { DCAutoStrategyState } from '@/earn/dual/bot/autoTerms';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualWishOf, investDual } from '@/earn/dual/orders/investDual';
import { confirmChangedAnnualized, isPrice } from '@/earn/dual/orders/requote';
import { entriesIn } from '@/earn/dual/questions';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { earnInWork } from '@/earn/money/changeEarn';
import { findMade } from '@/earn/money/findMade';
import { isRecord } from '@/network/values';
import { createBuyAndSellBotOrder, createOrderV2, createOrderV3, type DualBotChoice } from './createOrder';
import { strategies } from './strategies';

const createOf = ({ kind, product }: DualBotChoice) => {
  if (strategies[kind].isCycle) return createBuyAndSellBotOrder;
  return product.dual_type === DualCoinType.base ? createOrderV2 : createOrderV3;
};

const hasClosed = (made: unknown) => isRecord(made) && made.strategy_state === DCAutoStrategyState.closed;

/** The amount isn't looked at: what a bot has invested grows while its first order is filled. */
const findBot = ({ kind, product: { base, currency } }: DualBotChoice, sent: Sent) => {
  const botsIn = map((page: Parameters<typeof entriesIn>[0]) => entriesIn(page).filter(isDCAutoOrder));
  return findMade({
    running: DCMV2.queryDaulStructuredRecords({ limit: 20 }).pipe(botsIn),
    ended: DCMV2.queryDaulStructureRecordsHistory({ limit: 20 }).pipe(botsIn),
    pick: (bots) =>
      findSent(
        bots,
        sent,
        { id: 'hm_order_id', ownId: 'client_order_id', time: 'create_time' },
        { sub_order_type: kind, base, currency },
      ),
    // One that was left early gives its money back a little later.
    hasEnded: (bot) => hasClosed(bot) || isRedeemed(bot),
  });
};

/** A sale without another one is no bot, but one investment. */
const isOneSale = ({ kind, product, reinvests }: DualBotChoice) =>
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
 * Starts a bot, or the one investment that a sale without another one is. If its product pays something else by now, the user
 * is asked first. `isAsRead` looks at what else may have changed since.
 */
export const startDualBot = (
  chosen: DualBotChoice,
  tell: (end: End) => void,
  isAsRead: () => Observable<boolean> = () => of(true),
): Promise<End> => {
  const { product, amount } = chosen;
  if (isOneSale(chosen)) return investDual(saleOf(chosen), tell);
  return change({
    thing: earnInWork(product.product_id),
    what: 'start bot',
    choice: chosen,
    sameBy: dualBotWishOf,
    steps: async (choice, { check, send }) => {
      await check(isAsRead);
      const made = await send<unknown>(
        (once, price) => createOf(choice)(choice, once, isPrice(price) ? price : undefined),
        (sent) => findBot(choice, sent),
        { answerTo: confirmChangedAnnualized(product, amount), leavesRecord: true },
      );
      if (hasClosed(made)) throw { message: $st('dual_cancelled') };
    },
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
};
