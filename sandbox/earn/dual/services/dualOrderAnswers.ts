/*
 * Answers requests about a user's own dual investments: placing, collecting, cancelling and
 * redeeming them, and listing them alone or together with auto bots. Lists start from
 * `holdingsOf`, turn each holding into a record and are then paged, while changes go through
 * `create` and `act`. The kinds passed to these helpers decide what an endpoint can see. A settled
 * investment can still be among the running ones, and `unpaid` counts those.
 */
import { Refusal } from '../../../account/Refusal';
import { recordOf } from '../../../exchange/bots/bot';
import type { Asked } from '../../../exchange/services/authenticatedRoute';
import { dualAutoBot } from '../auto/dualAutoKind';
import { dualInvestment, firstBoost } from '../dualKind';
import { dualTrial } from '../dualTrial';
import { act, type Answers, create, find, holdingsOf, pageIn } from './answers';
import { botToWire } from './botToWire';
import { offered, toWire } from './dualProductAnswers';

const byHand = [dualInvestment, dualTrial];

/** Whether a user has never invested: some products are only for those. */
const isFirst = (asked: Asked) => holdingsOf(asked, [dualInvestment, dualAutoBot]).length === 0;
/**
 * Trials don't use up the first investment, as `isFirst` doesn't look at them. Anyone with a
 * running or ended investment or bot gets an empty list.
 */
const firstProducts = (asked: Asked) => ({
  products: isFirst(asked)
    ? toWire(
        asked,
        offered(asked, { currency: 'USDT' }).filter(
          ({ distance, base }) => distance === 0.025 && base !== 'SOL',
        ),
      )
        .slice(0, 6)
        .map((product) => ({ ...product, extra: firstBoost }))
    : [],
});
const invest = create(dualInvestment, 'client_dual_id', (asked) => {
  // Hiding the products isn't enough, as a client may still send the `activity_type` from a list
  // it loaded earlier. Orders without that type skip this check.
  if (asked.body.activity_type === firstBoost.activity_type && !isFirst(asked))
    throw new Refusal(40300100, 'this was for a first investment');
});

const ordersOf = (isOver: boolean, kinds: typeof byHand) => (asked: Asked) =>
  pageIn(holdingsOf(asked, kinds, isOver).map(recordOf), asked);
/** Orders by hand and bots in one list. */
const structuredOf = (isOver: boolean) => (asked: Asked) =>
  pageIn(
    holdingsOf(asked, [...byHand, dualAutoBot], isOver).map((holding) => {
      // Bots need their own conversion, so the kind is compared first. `cate_type` becomes null
      // when a record has none, which keeps the key in the JSON.
      const isBot = holding.kind === dualAutoBot;
      const data = isBot ? botToWire(asked, holding) : recordOf(holding);
      return {
        actual_type: isBot ? 'dual_auto' : 'dual_manual',
        cate_type: data.cate_type ?? null,
        data,
      };
    }),
    asked,
  );

const unpaid = (asked: Asked) => {
  const waiting = holdingsOf(asked, byHand, false)
    .map(recordOf)
    .filter(({ settlement_state }) => settlement_state === 'SETTLED');
  // The key is built from `coin`, so 'base' reads `base_settlement`. A missing amount becomes NaN,
  // which is not above 0 and so isn't counted.
  const paidIn = (from: string, coin: 'base' | 'currency') =>
    waiting.filter(
      ({ dual_type, [`${coin}_settlement`]: amount }) => dual_type === from && Number(amount) > 0,
    ).length;
  const dual_currency_count = paidIn('DUAL_BASE', 'currency');
  const dual_base_count = paidIn('DUAL_CURRENCY', 'base');
  // The two counts can't overlap, as each requires another `dual_type`. With 5 waiting, 2 of them
  // `DUAL_BASE` paid in currency and 1 `DUAL_CURRENCY` paid in base, `dual_count` is 5 - 2 - 1 =
  // 2.
  return {
    dual_currency_count,
    dual_base_count,
    dual_count: waiting.length - dual_currency_count - dual_base_count,
  };
};

/** What leaving early would pay, by hand or in a bot's round: the bot's id begins that of its rounds. */
const redemption = (asked: Asked) => {
  // "abc-3" gives "abc", and an id without a hyphen stays whole. The bot still receives the full
  // query, and with it the uncut id.
  const [id] = (asked.query.client_dual_id ?? '').split('-');
  return find(asked, [...byHand, dualAutoBot], id).bot.lists?.redemption?.(asked.query);
};

export const dualOrderAnswers: Answers = {
  'GET dual/activity/first_pro_list': firstProducts,
  'POST dual/invest': invest,
  'POST dual/invest/collect': act(dualInvestment, 'collect'),
  'POST dual/invest/cancel': act(dualInvestment, 'cancel'),
  'GET dual/invest/info': (asked) => recordOf(find(asked, byHand, asked.query.client_dual_id)),
  'GET dual/invest/records': ordersOf(false, byHand),
  'POST dual/invest/paids': ordersOf(true, [dualInvestment]),
  'POST structured/invest/records': structuredOf(false),
  'POST structured/invest/paids': structuredOf(true),
  'GET dual/unpaid_records': unpaid,
  'GET dual/redeem/info': redemption,
  'POST dual/redeem': act(dualInvestment, 'redeem'),
};
