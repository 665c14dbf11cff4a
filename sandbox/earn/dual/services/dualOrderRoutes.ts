// Simulates the endpoints for a user's dual investments.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { recordOf } from '../../../exchange/bots/bot';
import type { RequestContext } from '../../../exchange/services/authenticatedRoute';
import { dualAutoBot } from '../auto/dualAutoKind';
import { dualInvestment, firstBoost } from '../dualKind';
import { dualTrial } from '../dualTrial';
import { create, type DualRoutes, find, holdingsOf, pageIn, runInvestmentAction } from './answers';
import { botToWire } from './botToWire';
import { productsMatching, toWire } from './dualProductRoutes';

const manualKinds = [dualInvestment, dualTrial];

/** Whether the user has never invested. Some products are only for them. */
const hasNeverInvested = (context: RequestContext) =>
  holdingsOf(context, [dualInvestment, dualAutoBot]).length === 0;
/** Products with a higher rate for the user's first investment. */
const firstProducts = (context: RequestContext) => ({
  products: hasNeverInvested(context)
    ? toWire(
        context,
        productsMatching(context, { currency: 'USDT' }).filter(
          // An arbitrary selection. `distance`: fraction between the current price and the strike price.
          ({ distance, base }) => distance === 0.025 && base !== 'SOL',
        ),
      )
        .slice(0, 6)
        .map((product) => ({ ...product, extra: firstBoost }))
    : [],
});
const invest = create(dualInvestment, 'client_dual_id', (context) => {
  if (context.body.activity_type === firstBoost.activity_type && !hasNeverInvested(context))
    throw new RejectedRequestError(40300100, 'this was for a first investment');
});

/** Running investments, or with `isOver` ended ones. An investment runs until its payout is collected. */
const ordersOf = (isOver: boolean, kinds: typeof manualKinds) => (context: RequestContext) =>
  pageIn(holdingsOf(context, kinds, isOver).map(recordOf), context);
/** Manual investments and bots in one list. */
const structuredOf = (isOver: boolean) => (context: RequestContext) =>
  pageIn(
    holdingsOf(context, [...manualKinds, dualAutoBot], isOver).map((holding) => {
      const isBot = holding.kind === dualAutoBot;
      const data = isBot ? botToWire(context, holding) : recordOf(holding);
      return {
        actual_type: isBot ? 'dual_auto' : 'dual_manual',
        cate_type: data.cate_type ?? null,
        data,
      };
    }),
    context,
  );

const countUncollected = (context: RequestContext) => {
  const uncollected = holdingsOf(context, manualKinds, false)
    .map(recordOf)
    .filter(({ settlement_state }) => settlement_state === 'SETTLED');
  /** Counts investments of one type that are paid out in the given coin: `currency` is the quote coin. */
  const countPaidIn = (dualType: string, paidCoin: 'base' | 'currency') =>
    uncollected.filter(
      ({ dual_type, [`${paidCoin}_settlement`]: amount }) => dual_type === dualType && Number(amount) > 0,
    ).length;
  // Investments that were converted at the strike price: "DUAL_BASE" invests the base coin, "DUAL_CURRENCY" the quote coin.
  const dual_currency_count = countPaidIn('DUAL_BASE', 'currency');
  const dual_base_count = countPaidIn('DUAL_CURRENCY', 'base');
  return {
    dual_currency_count,
    dual_base_count,
    dual_count: uncollected.length - dual_currency_count - dual_base_count,
  };
};

/** Payout of an early redemption. For a round of a bot, the id starts with the bot's id. */
const redemption = (context: RequestContext) => {
  const [id] = (context.query.client_dual_id ?? '').split('-');
  return find(context, [...manualKinds, dualAutoBot], id).bot.lists?.redemption?.(context.query);
};

export const dualOrderRoutes: DualRoutes = {
  'GET dual/activity/first_pro_list': firstProducts,
  'POST dual/invest': invest,
  'POST dual/invest/collect': runInvestmentAction(dualInvestment, 'collect'),
  'POST dual/invest/cancel': runInvestmentAction(dualInvestment, 'cancel'),
  'GET dual/invest/info': (context) => recordOf(find(context, manualKinds, context.query.client_dual_id)),
  'GET dual/invest/records': ordersOf(false, manualKinds),
  // Trial investments that have ended are listed in `dualTrialRoutes`.
  'POST dual/invest/paids': ordersOf(true, [dualInvestment]),
  'POST structured/invest/records': structuredOf(false),
  'POST structured/invest/paids': structuredOf(true),
  'GET dual/unpaid_records': countUncollected,
  'GET dual/redeem/info': redemption,
  'POST dual/redeem': runInvestmentAction(dualInvestment, 'redeem'),
};
