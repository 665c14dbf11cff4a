/*
 * Answers requests about investments made with lent money. One check, whether the user holds such
 * an investment, decides several answers: it hides the current activity, empties the product list
 * and refuses another investment. So a successful invest request changes what the other endpoints
 * return afterwards.
 */
import { Refusal } from '../../../account/Refusal';
import { recordOf } from '../../../exchange/bots/bot';
import type { Asked } from '../../../exchange/services/authenticatedRoute';
import { dualTrial, trialActivity, trialFund } from '../dualTrial';
import { act, type Answers, create, holdingsOf, pageIn } from './answers';
import { offered, toWire } from './dualProductAnswers';

/** Money is lent once. */
const hasTried = (asked: Asked) => holdingsOf(asked, [dualTrial]).length > 0;

const products = (asked: Asked) => {
  const { dual_type, currency } = asked.query;
  // All three conditions must hold. Otherwise the answer is an empty list rather than an error,
  // for example for "DUAL_BASE" or another coin.
  const isMeant = dual_type === 'DUAL_CURRENCY' && currency === trialActivity.coin && !hasTried(asked);
  return {
    products: isMeant
      ? toWire(asked, offered(asked, asked.query)).map((product) => ({ ...product, extra: trialFund }))
      : [],
  };
};

export const dualTrialAnswers: Answers = {
  'GET dual/activity/show': (asked) => ({ joined: hasTried(asked), white_region: true }),
  'GET dual/activity/current': (asked) => (hasTried(asked) ? {} : { activity: trialActivity }),
  'GET dual/activity/products': products,
  'POST dual/activity/invest': create(dualTrial, 'client_dual_id', (asked) => {
    if (hasTried(asked)) throw new Refusal(40300100, 'this money is lent once');
  }),
  'POST dual/activity/end': act(dualTrial, 'collect'),
  'GET dual/activity/paids': (asked) => pageIn(holdingsOf(asked, [dualTrial], true).map(recordOf), asked),
};
