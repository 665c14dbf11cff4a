import { map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CalledOff, change } from '@/change/change';
import { findSent, type Sent } from '@/change/findSent';
import type { End } from '@/change/tellEnd';
import { isRecord } from '@/network/values';
import { earnInWork } from '@/earn/money/changeEarn';
import { isDCAutoOrder } from '@/earn/dual/bot/autoState';
import { DCAutoStrategyState } from '@/earn/dual/bot/autoTerms';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { investDual } from '@/earn/dual/orders/investDual';
import { confirmChangedAnnualized, isPrice } from '@/earn/dual/orders/requote';
import { entriesIn } from '@/earn/dual/questions';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { createBuyAndSellBotOrder, createOrderV2, createOrderV3, type DualBotChoice } from './createOrder';
import { strategies } from './strategies';

const createOf = ({ kind, product }: DualBotChoice) => {
  if (strategies[kind].isCycle) return createBuyAndSellBotOrder;
  return product.dual_type === DualCoinType.base ? createOrderV2 : createOrderV3;
};

const hasClosed = (made: unknown) => isRecord(made) && made.strategy_state === DCAutoStrategyState.closed;

/** The amount isn't looked at: what a bot has invested grows while its first order is filled. */
const findBot = ({ kind, product: { base, currency } }: DualBotChoice, sent: Sent) =>
  DCMV2.queryDaulStructuredRecords({ limit: 20 }).pipe(
    map((page) => {
      const found = findSent(
        entriesIn(page).filter(isDCAutoOrder),
        sent,
        { id: 'hm_order_id', ownId: 'client_order_id', time: 'create_time' },
        { sub_order_type: kind, base, currency },
      );
      return hasClosed(found) ? new CalledOff(found) : found;
    }),
  );

/**
 * Starts a bot, or the one investment that a sale without another one is. If its product pays something else by now, the user
 * is asked first. `isAsRead` looks at what else may have changed since.
 */
export const startDualBot = (
  chosen: DualBotChoice,
  tell: (end: End) => void,
  isAsRead: () => Observable<boolean> = () => of(true),
): Promise<End> => {
  const { kind, product, amount, reinvests } = chosen;
  const isSale = product.dual_type === DualCoinType.base && !strategies[kind].isCycle;
  if (isSale && !reinvests)
    return investDual({ product, amount, investTag: DualInvestTag.autoManualTakeProfit }, tell);
  return change({
    thing: earnInWork(product.product_id),
    what: 'start bot',
    choice: chosen,
    // Rates move by themselves.
    sameBy: ({ product: { product_id }, ...choice }) => [product_id, choice],
    steps: async (choice, { check, send }) => {
      await check(isAsRead);
      const made = await send<unknown>(
        (once, price) => createOf(choice)(choice, once, isPrice(price) ? price : undefined),
        (sent) => findBot(choice, sent),
        confirmChangedAnnualized(product, amount),
      );
      if (hasClosed(made)) throw { message: $st('dual_cancelled') };
    },
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
};
