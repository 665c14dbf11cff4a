import { expect, test } from 'vitest';
import { day, minute } from '@/network/clock/spans';
import type { DualBotKind } from '../../sandbox/earn/dual/auto/chooseOffer';
import { dualBotRequest, type DualChoice, dualPurchaseRequest } from '../../sandbox/earn/dual/dualRequests';
import { botToWire } from '../../sandbox/earn/dual/services/botToWire';
import { productToWire } from '../../sandbox/earn/staking/productRecords';
import { productOf } from '../../sandbox/earn/staking/products';
import { transactionsOf } from '../../sandbox/earn/staking/stakingRecords';
import { type Holding, recordOf } from '../../sandbox/exchange/bots/bot';
import { openExchange, user } from '../../sandbox/exchange/kinds/forTests';
import { houseAccount } from '../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../sandbox/exchange/money';
import type { JsonObject } from '../../sandbox/market/wire';
import { type DCAutoSubOrderType, readBot } from './dual/bot/autoTerms';
import { leaderShareAfterRedemption, payoutOfBot } from './dual/bot/userPayout';
import { calculateDCFMReturnForOrder, payoutOfOrder } from './dual/orders/payouts';
import { getRedeemInfo } from './dual/orders/redeemInfo';
import { type DualCoinType, readOrder, readRedemption } from './dual/terms';
import { maxRedemptionFee } from './products/redemptionFees';
import { readRecord } from './records/earnRecord';
import { expectedInterest } from './staking/expectedInterest';
import { readProduct, type StakingModuleTag } from './terms';

interface Sum {
  coin: string;
  amount: number;
}
interface OpenInvestment {
  /** Ledger account that holds the invested money. */
  ledgerAccount: string;
  /** Payout that the sheet shows just before the end. Undefined if it is only known afterwards. */
  preview: () => readonly Sum[] | undefined;
  end: () => void;
  /** Payout according to the records afterwards. Undefined if they don't contain all of it. */
  reported: () => readonly Sum[] | undefined;
}

const open = () => {
  const sandbox = openExchange();
  const { exchange, jump } = sandbox;
  // User 2 leads the copied bots.
  for (const ledgerAccount of [`${user}/spot`, '2/spot'])
    for (const [coin, amount] of [
      ['USDT', 100_000],
      ['BTC', 10],
      ['ETH', 50],
    ] as const)
      exchange.ledger.move(houseAccount, ledgerAccount, coin, money(amount), 'deposit');
  return {
    ...sandbox,
    now: () => exchange.events.now(),
    /** Multiplies the price of BTC by a factor, then lets time pass. */
    step: (factor: number, time = 15 * day) => {
      exchange.market.stepCoin('BTC', factor, exchange.events.now());
      jump(time);
    },
  };
};
type Opened = ReturnType<typeof open>;
type Start = (opened: Opened) => OpenInvestment;

/** Invests in a product by its id, such as "101" for ETH staking without a term. */
const product =
  (id: string, amount: string): Start =>
  ({ exchange, now }) => {
    const { staking } = exchange.earn;
    const entry = productOf(id);
    const { coin } = entry;
    const readCurrentProduct = () => readProduct(productToWire(exchange.earn, entry, now(), user));
    staking.invest(user, [{ product: entry, amount: money(amount) }]);
    const startTime = now();
    // Extra rates are only paid during some periods, of which only the first one is known in advance.
    const interest =
      entry.lockDays && !entry.extra ? expectedInterest(readCurrentProduct(), amount, startTime) : undefined;
    const profit = () => Number(formatMoney(staking.unclaimedOf(user, entry).all));
    return {
      ledgerAccount: `${user}/earn/${id}`,
      preview: () => {
        const repaidPrincipal =
          Number(amount) -
          maxRedemptionFee(readCurrentProduct(), amount, { lastInvested: startTime, now: now() }).toNumber();
        const isOver = now() - startTime >= entry.lockDays * day;
        return [{ coin, amount: repaidPrincipal + (isOver && interest ? interest.toNumber() : profit()) }];
      },
      end: () => {
        if (staking.heldOf(user, entry)) staking.redeem(user, [{ product: entry, amount: money(amount) }]);
        if (profit()) staking.claim(user, entry);
      },
      reported: () => {
        // The records contain what left the product, but not the redemption fee.
        if (now() - startTime < entry.lockDays * day) return undefined;
        const records = transactionsOf(staking, { userId: user, products: [entry], now: now() }).map(
          readRecord,
        );
        const payoutRecords = records.filter(
          ({ op_type }) => op_type === 'un-stake' || op_type === 'claim_profit',
        );
        return [{ coin, amount: payoutRecords.reduce((sum, record) => sum + Number(record.amount), 0) }];
      },
    };
  };

/**
 * A loan in USDT with half a bitcoin as collateral. "BTC-90" has a term of 90 days. In the mode "high", the loan is so large that
 * the collateral is sold when prices fall.
 */
const loan =
  (settings: JsonObject): Start =>
  ({ exchange, jump }) => {
    const { holdings } = exchange;
    const { id, ledgerAccount } = holdings.create(user, 'structured_lend', { amount: '0.5', ...settings });
    const record = (): JsonObject => recordOf(holdings.find(user, id));
    const isSold = () => String(record().settle_state).startsWith('CLOSEOUT');
    const figure = (name: string) => Number(record()[name]);
    return {
      ledgerAccount,
      preview: () => {
        const { return_coin: coin } = record();
        // The loan that was paid out minus its repayment. "PAID": it has been repaid automatically.
        const isPaid = record().settle_state === 'PAID';
        const remainingUsdt = isPaid ? -figure('interest') : figure('loan_amount') - figure('repay_amount');
        const returnedCollateral = { coin: String(coin), amount: figure('return_amount') };
        return [{ coin: 'USDT', amount: remainingUsdt }, returnedCollateral];
      },
      end: () => {
        const { settle_state: state } = record();
        if (state === 'UNSETTLED') holdings.act(user, id, 'close', {});
        // "DEFAULT": the loan is overdue.
        if (state === 'DEFAULT') holdings.act(user, id, 'manual_repay', {});
        // Repayments are settled after some seconds.
        jump(10_000);
        holdings.act(user, id, 'collect', {});
      },
      reported: () =>
        isSold()
          ? undefined
          : [
              { coin: 'USDT', amount: -figure('interest') - figure('penalty') },
              { coin: 'BTC', amount: 0.5 },
            ],
    };
  };

/** "DUAL_BASE" invests the base coin, "DUAL_CURRENCY" USDT. The strike price is 5% from the current price. */
const choiceOf = (type: DualCoinType): DualChoice => ({
  base: 'BTC',
  type,
  amount: type === 'DUAL_BASE' ? '0.5' : '1000',
  distance: 0.05,
  days: 1,
});

const investment =
  (type: DualCoinType): Start =>
  ({ exchange }) => {
    const { holdings } = exchange;
    const { id, ledgerAccount } = holdings.create(
      user,
      'dual',
      dualPurchaseRequest(exchange, choiceOf(type)),
    );
    const order = () => readOrder(recordOf(holdings.find(user, id)));
    return {
      ledgerAccount,
      preview: () => {
        const { below, above } = calculateDCFMReturnForOrder(order());
        const { coin, amount } = Number(order().delivery_price) < Number(order().strike) ? below : above;
        return [{ coin, amount: Number(amount) }];
      },
      end: () => holdings.act(user, id, 'collect', {}),
      reported: () => {
        const outcome = payoutOfOrder(order());
        return outcome && [{ coin: outcome.coin, amount: Number(outcome.amount) }];
      },
    };
  };

/** A dual investment bot, own or copied. It is redeemed early, or closes at the end of its round. */
const bot =
  (
    kind: DualBotKind,
    type: DualCoinType,
    conf: JsonObject,
    isCopy: boolean,
    isRedeemedEarly: boolean,
  ): Start =>
  ({ exchange, jump }) => {
    const { holdings } = exchange;
    // `days: 0`: the first investment can have any term.
    const request = dualBotRequest(exchange, { ...choiceOf(type), days: 0 }, kind, {
      longest_period: 3,
      ...conf,
    });
    const start = (): Holding => {
      if (!isCopy) return holdings.create(user, 'dual_auto', request);
      const leader = holdings.create('2', 'dual_auto', request);
      leader.share = { id: `of ${leader.id}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
      return holdings.create(user, 'dual_auto', { ...request, copy_from: leader.id });
    };
    const holding = start();
    const readLatestBot = () => readBot(botToWire({ userId: user }, holding));
    const price = () => formatMoney(exchange.priceOf(holding.pair));
    const redemption = () => {
      const round = readLatestBot().current_invest;
      if (!isRedeemedEarly || !round || holding.status !== 'open') return undefined;
      try {
        const reported = holding.bot.lists?.redemption?.({ client_dual_id: round.client_dual_id });
        return { round, reported: readRedemption(reported) };
      } catch {
        // The bot is searching for its next investment.
        return undefined;
      }
    };
    return {
      ledgerAccount: holding.ledgerAccount,
      preview: () => {
        const leaving = redemption();
        if (!leaving) return undefined;
        const { coin, finalSettlement } = getRedeemInfo(leaving.round, leaving.reported);
        const leaderShare = leaderShareAfterRedemption(coin, readLatestBot(), leaving.reported, price());
        return [{ coin, amount: Number(finalSettlement) - leaderShare }];
      },
      end: () => {
        const leaving = redemption();
        if (leaving)
          holdings.act(user, holding.id, 'redeem', {
            redeem_amount: getRedeemInfo(leaving.round, leaving.reported).finalSettlement,
          });
        else if (holding.status === 'open') holdings.act(user, holding.id, 'cancel', {});
        // Without early redemption the bot ends with its round, which takes three days at most.
        jump(leaving ? minute : 4 * day);
      },
      reported: () =>
        payoutOfBot(readLatestBot()).map(({ unit, value }) => ({ coin: unit, amount: Number(value) })),
    };
  };
const bots = (kind: DualBotKind, type: DualCoinType, conf: JsonObject): Start[] =>
  [false, true].flatMap((isCopy) =>
    [true, false].map((isRedeemedEarly) => bot(kind, type, conf, isCopy, isRedeemedEarly)),
  );

/** Typed as a complete record, so that a missing kind doesn't compile. */
const kinds: Record<
  StakingModuleTag | DualCoinType | Exclude<DCAutoSubOrderType, 'unknown'> | 'loan',
  Start[]
> = {
  // Staking of ETH: without a term, for 30 days with an extra rate, and for 90 days.
  staking: [product('101', '10'), product('102', '10'), product('103', '10')],
  // Savings in USDT and in BTC.
  fmFlexible: [product('201', '1000'), product('203', '1')],
  fsArbitrageV2: [product('301', '1000')],
  bitfinexFixedTrade: [product('401', '1000')],
  loan: [
    loan({ product_id: 'BTC-90', mode: 'steady' }),
    loan({ product_id: 'BTC-30', mode: 'steady' }),
    loan({ product_id: 'BTC-30', mode: 'steady', auto_repay: true }),
    loan({ product_id: 'BTC-90', mode: 'high' }),
  ],
  DUAL_BASE: [investment('DUAL_BASE')],
  DUAL_CURRENCY: [investment('DUAL_CURRENCY')],
  // These limits allow any strike price.
  cycle_buy: bots('cycle_buy', 'DUAL_CURRENCY', { buy_price: '1000000', sell_price: '1' }),
  adv_cycle_buy: bots('adv_cycle_buy', 'DUAL_CURRENCY', {}),
  target_return: bots('target_return', 'DUAL_BASE', { target_return: '0.2' }),
  price_limit: bots('price_limit', 'DUAL_BASE', {}),
  price_limit_bound: bots('price_limit_bound', 'DUAL_CURRENCY', { price_limit_bound: '0.1' }),
  price_limit_market_bound: bots('price_limit_market_bound', 'DUAL_BASE', { bound_min: '0.1' }),
};

test.each([
  ['risen', 1.1],
  ['fallen', 0.85],
])('all products pay out the amounts that their sheets and records show after prices %s', (_, factor) => {
  const sandbox = open();
  const { exchange, step } = sandbox;
  const { ledger } = exchange;
  const openInvestments = Object.entries(kinds).flatMap(([kind, starters]) =>
    starters.map((start, index) => {
      const openInvestment = start(sandbox);
      return { ...openInvestment, name: `${kind} ${index}`, since: ledger.journal.length };
    }),
  );
  // Together, these steps take 30 days.
  step(1.02);
  step(factor);
  const mismatches = openInvestments.flatMap(({ name, since, ledgerAccount, preview, end, reported }) => {
    const previewed = preview();
    end();
    // What the investment has paid to the spot account since its start, minus payments in the other direction.
    const receivedByCoin = new Map<string, number>();
    for (const { from, to, coin, amount } of ledger.journal.slice(since)) {
      const isOwn = (account: string) => account === ledgerAccount || account.startsWith(`${ledgerAccount}/`);
      const spot = `${user}/spot`;
      const sign = Number(to === spot && isOwn(from)) - Number(from === spot && isOwn(to));
      if (sign)
        receivedByCoin.set(coin, (receivedByCoin.get(coin) ?? 0) + sign * Number(formatMoney(amount)));
    }
    const matchesLedger = (totals: readonly Sum[] | undefined) =>
      !totals ||
      ['USDT', 'BTC', 'ETH'].every((coin) => {
        const claimed = totals.reduce((sum, one) => sum + (one.coin === coin ? one.amount : 0), 0);
        return Math.abs(claimed - (receivedByCoin.get(coin) ?? 0)) < (coin === 'USDT' ? 0.01 : 5e-7);
      });
    const record = reported();
    return matchesLedger(previewed) && matchesLedger(record)
      ? []
      : [{ name, previewed, record, received: [...receivedByCoin] }];
  });
  expect(mismatches).toEqual([]);
  expect(ledger.check()).toEqual([]);
});
