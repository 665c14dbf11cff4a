// Simulates the endpoints for dual investments with lent money.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { recordOf } from '../../../exchange/bots/bot';
import type { RequestContext } from '../../../exchange/services/authenticatedRoute';
import { dualTrial, trialActivity, trialFund } from '../dualTrial';
import { create, type DualRoutes, holdingsOf, pageIn, runInvestmentAction } from './answers';
import { productsMatching, toWire } from './dualProductRoutes';

/** Whether the user has had the trial money, which is lent only once. */
const hasTried = (context: RequestContext) => holdingsOf(context, [dualTrial]).length > 0;

const products = (context: RequestContext) => {
  const { dual_type, currency } = context.query;
  const isEligible = dual_type === 'DUAL_CURRENCY' && currency === trialActivity.coin && !hasTried(context);
  return {
    products: isEligible
      ? toWire(context, productsMatching(context, context.query)).map((product) => ({
          ...product,
          // Marks the product as available for trial money.
          extra: trialFund,
        }))
      : [],
  };
};

export const dualTrialRoutes: DualRoutes = {
  // `white_region`: trial money is available in the user's region.
  'GET dual/activity/show': (context) => ({ joined: hasTried(context), white_region: true }),
  'GET dual/activity/current': (context) => (hasTried(context) ? {} : { activity: trialActivity }),
  'GET dual/activity/products': products,
  'POST dual/activity/invest': create(dualTrial, 'client_dual_id', (context) => {
    // Not 40300100, which means that the product is gone.
    if (hasTried(context)) throw new RejectedRequestError(-2011, 'this money is lent once');
  }),
  // Pays out the profit, and repays the lent money.
  'POST dual/activity/end': runInvestmentAction(dualTrial, 'collect'),
  'GET dual/activity/paids': (context) =>
    // `true`: ended investments only.
    pageIn(holdingsOf(context, [dualTrial], true).map(recordOf), context),
};
