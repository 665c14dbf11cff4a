import { Refusal } from '../../account/Refusal';
import { day, second } from '../../core/spans';
import type { Kind } from '../../exchange/bots/bot';
import { tooLittle, tooMuch } from '../../exchange/kinds/shares';
import { debtsOf, house } from '../../exchange/ledger';
import { cut, least, type Money, money, over, readMoney, textOf, times } from '../../exchange/money';
import type { Item } from '../../market/wire';

/** When a request is confirmed, and when its loan is paid out. */
const [confirming, filling, settling] = [5 * second, 10 * second, 5 * second];
/** For how long an overdue loan can still be paid back, and what is added to it for that. */
const grace = 3 * day;
const penaltyRate = money('0.01');
const daysOfYear = money(365);

/** How much is lent on a coin, and how much of its value may be owed before it is sold. */
export const modeRules = [
  { mode: 'steady', loan_ratio: '0.5', closeout_ratio: '0.8' },
  { mode: 'high', loan_ratio: '0.85', closeout_ratio: '0.92' },
];

const coins = [
  ['BTC', '0.005', '2'],
  ['ETH', '0.1', '40'],
  ['SOL', '1', '1000'],
] as const;
const terms = [
  [7, '0.08'],
  [30, '0.095'],
  [90, '0.11'],
] as const;
export const loanProducts = coins.flatMap(([base, min_amount, max_amount]) =>
  terms.map(([term_days, apr]) => ({
    product_id: `${base}-${term_days}`,
    base,
    quote: 'USDT',
    term_days,
    apr,
    min_amount,
    max_amount,
  })),
);

export const loanProductOf = (id: unknown) => {
  const product = loanProducts.find(({ product_id }) => product_id === id);
  if (!product) throw new Refusal(-1, 'unknown product');
  return product;
};
const modeOf = ({ mode }: Item) => {
  const rule = modeRules.find((known) => known.mode === mode);
  if (!rule) throw new Refusal(-1, 'unknown mode');
  return rule;
};
const amountOf = ({ amount }: Item): Money => readMoney(amount) ?? 0n;

/** Dollars for a term, lent on a coin. The coin is sold where it hardly pays the debt any more, or nobody pays in time. */
export const structuredLoan: Kind = {
  type: 'structured_lend',
  isBot: false,
  complete: (request) => {
    const { base, quote } = loanProductOf(request.product_id);
    return { ...request, base, quote };
  },
  terms: (request) => {
    const { base, min_amount, max_amount } = loanProductOf(request.product_id);
    modeOf(request);
    const [smallest, most] = [money(min_amount), money(max_amount)];
    if (amountOf(request) < smallest) throw tooLittle(smallest);
    if (amountOf(request) > most) throw tooMuch(most);
    return { funds: [[base, amountOf(request)]], least: smallest };
  },
  start: (desk, request) => {
    const { id, pair, ledgerAccount, core } = desk;
    const { ledger } = core;
    const { base, quote } = pair;
    const debts = debtsOf(ledgerAccount);
    const { product_id, apr, term_days } = loanProductOf(request.product_id);
    const { mode, closeout_ratio, loan_ratio } = modeOf(request);
    const amount = amountOf(request);
    const create_time = desk.now();
    const end_time = create_time + filling + term_days * day;

    let [investment_state, settle_state] = ['SUBMITTED', 'UNSETTLED'];
    let [loan, interest, penalty, collect_time] = [0n, 0n, 0n, 0];
    const transactions: object[] = [
      { type: 'invest', time: create_time, coin: base, amount: textOf(amount) },
    ];
    const note = (type: string, coin: string, moved: Money, price?: Money) =>
      transactions.push({
        type,
        time: desk.now(),
        coin,
        amount: textOf(moved),
        ...(price !== undefined && { price: textOf(price) }),
      });

    const owed = () => -ledger.balance(debts, quote);
    const closeoutPrice = () => cut(over(owed(), times(amount, money(closeout_ratio))), pair.decimals);
    let stopWatching: (() => void) | undefined;
    let stopWaiting: (() => void) | undefined;

    const settle = (during: string, end: string) => {
      stopWatching?.();
      stopWaiting?.();
      settle_state = during;
      desk.at(desk.now() + settling, () => {
        settle_state = end;
        desk.changed();
      });
      desk.changed();
    };
    const payBack = () => {
      ledger.move(ledgerAccount, debts, quote, least(owed(), desk.balance(quote)), 'loan', id);
      // What a falling price has left unpaid is lost to the lender.
      ledger.move(house, debts, quote, owed(), 'loan', id);
    };
    const repay = () => {
      const due = owed();
      desk.move('margin', 'in', due, quote);
      payBack();
      note('repay', quote, due);
      settle('SETTLING', 'PAID');
    };
    const closeOut = () => {
      const { price } = desk.trade('sell', amount);
      payBack();
      note('closeout', base, amount, price);
      settle('CLOSEOUT_SETTLING', 'CLOSEOUT_PAID');
    };

    const owe = (more: Money, why: string) => {
      ledger.charge(debts, quote, more, why, id);
      stopWatching?.();
      stopWatching = desk.atPrice('below', closeoutPrice(), closeOut);
    };
    const fallDue = () => {
      if (request.auto_repay === true && desk.available(quote) >= owed()) return repay();
      settle_state = 'DEFAULT';
      penalty = cut(times(loan, penaltyRate), 2);
      owe(penalty, 'penalty');
      stopWaiting = desk.at(end_time + grace, closeOut);
      desk.changed();
    };
    /** Each day that begins costs its part of the yearly rate. */
    const beginDay = () => {
      if (desk.now() >= end_time) return fallDue();
      const dues = cut(over(times(loan, money(apr)), daysOfYear), 2);
      interest += dues;
      owe(dues, 'interest');
      stopWaiting = desk.at(desk.now() + day, beginDay);
    };
    desk.at(create_time + confirming, () => {
      investment_state = 'CONFIRMED';
    });
    desk.at(create_time + filling, () => {
      investment_state = 'FILLED';
      loan = cut(times(times(desk.price(), amount), money(loan_ratio)), 2);
      ledger.lend(ledgerAccount, quote, loan, id);
      desk.move('investment', 'out', loan, quote);
      note('lend', quote, loan);
      beginDay();
      desk.changed();
    });

    const only = (states: string[], act: () => void) => () => {
      if (investment_state !== 'FILLED' || !states.includes(settle_state))
        throw new Refusal(-2011, 'the loan is in another state by now');
      act();
    };
    return {
      record: () => {
        const isSold = settle_state.startsWith('CLOSEOUT');
        return {
          order_id: id,
          product_id,
          investment_state,
          settle_state,
          mode,
          auto_repay: request.auto_repay === true,
          coin: base,
          amount: textOf(amount),
          loan_coin: quote,
          loan_amount: textOf(loan),
          apr,
          interest: textOf(interest),
          penalty: textOf(penalty),
          repay_amount: textOf(owed()),
          return_coin: isSold ? quote : base,
          return_amount: textOf(isSold ? desk.balance(quote) : amount),
          closeout_price: textOf(owed() ? closeoutPrice() : 0n),
          create_time,
          end_time,
          repay_until: end_time + grace,
          collect_time,
          transactions: [...transactions],
        };
      },
      close: () => {},
      actions: {
        close: only(['UNSETTLED'], repay),
        manual_repay: only(['DEFAULT'], repay),
        collect: only(['PAID', 'CLOSEOUT_PAID'], () => {
          const isSold = settle_state === 'CLOSEOUT_PAID';
          note('collect', isSold ? quote : base, isSold ? desk.balance(quote) : amount);
          collect_time = desk.now();
          desk.end();
        }),
        // What has been lent must come back first.
        cancel: () => {
          throw new Refusal(-1, 'a loan is closed by paying it back');
        },
      },
    };
  },
};
