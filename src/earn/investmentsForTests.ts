import { day } from '@/network/clock/spans';
import { productToWire } from '../../sandbox/earn/staking/productRecords';
import { productOf } from '../../sandbox/earn/staking/products';
import { transactionsOf } from '../../sandbox/earn/staking/stakingRecords';
import { recordOf } from '../../sandbox/exchange/bots/bot';
import { openExchange, user } from '../../sandbox/exchange/kinds/forTests';
import { houseAccount } from '../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../sandbox/exchange/money';
import type { JsonObject } from '../../sandbox/market/wire';
import { maxRedemptionFee } from './products/redemptionFees';
import { readRecord } from './records/earnRecord';
import { expectedInterest } from './staking/expectedInterest';
import { readProduct } from './terms';

// Investments in the sandbox, for comparing what they pay with what the app shows. `dualInvestmentsForTests` adds dual investments and
// their bots.

export interface CoinSum {
  coin: string;
  amount: number;
}
export interface OpenInvestment {
  /** Ledger account that holds the invested money. */
  ledgerAccount: string;
  /** Payout that the sheet shows just before the end. Undefined if it is only known afterwards. */
  previewPayout: () => readonly CoinSum[] | undefined;
  /** Ends the investment, so that everything is paid out. */
  end: () => void;
  /** Payout according to the records afterwards. Undefined if they don't contain all of it. */
  recordedPayout: () => readonly CoinSum[] | undefined;
}

export const openFundedExchange = () => {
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
export type FundedExchange = ReturnType<typeof openFundedExchange>;
export type StartInvestment = (sandbox: FundedExchange) => OpenInvestment;

/** Invests in a product by its id, such as "101" for ETH staking without a term. */
export const product =
  (id: string, amount: string): StartInvestment =>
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
      previewPayout: () => {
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
      recordedPayout: () => {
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
export const loan =
  (settings: JsonObject): StartInvestment =>
  ({ exchange, jump }) => {
    const { holdings } = exchange;
    const { id, ledgerAccount } = holdings.create(user, 'structured_lend', { amount: '0.5', ...settings });
    const record = (): JsonObject => recordOf(holdings.find(user, id));
    const isSold = () => String(record().settle_state).startsWith('CLOSEOUT');
    const figure = (name: string) => Number(record()[name]);
    return {
      ledgerAccount,
      previewPayout: () => {
        const { return_coin, settle_state } = record();
        const loanAmount = figure('loan_amount');
        // `repay_amount` is the outstanding debt, which is 0 after an automatic repayment ("PAID").
        const repayment = settle_state === 'PAID' ? loanAmount + figure('interest') : figure('repay_amount');
        return [
          { coin: 'USDT', amount: loanAmount - repayment },
          { coin: String(return_coin), amount: figure('return_amount') },
        ];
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
      recordedPayout: () => {
        // After the payout, the record no longer contains what was left from selling the collateral.
        if (isSold()) return undefined;
        const loanAmount = figure('loan_amount');
        const repayment = loanAmount + figure('interest') + figure('penalty');
        return [
          { coin: 'USDT', amount: loanAmount - repayment },
          { coin: 'BTC', amount: 0.5 },
        ];
      },
    };
  };
