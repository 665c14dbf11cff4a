import { expect, test } from 'vitest';
import { balancesByCoinOf, fullBalancesOf } from '../exchange/balances/balances';
import { balancesStatOf } from '../exchange/balances/balancesStat';
import { totalsOf } from '../exchange/balances/balanceValues';
import { olderBalancesOf } from '../exchange/balances/olderBalances';
import { houseAccount } from '../exchange/ledger';
import { formatMoney, money, sumOf } from '../exchange/money';
import { frozenOf } from '../wallet/assets/frozen';
import { type Card, cardAccountOf } from './cards/cards';
import { openCards } from './forTests';

type CardSetup = Awaited<ReturnType<typeof openCards>>;

/** A user with 1,000 USDT, 300 of them on a card: a Visa card for the type "NORMAL", a Mastercard for "MASTER". */
const createCardUser = (
  { exchange, world }: CardSetup,
  userId = '30000001',
  type: 'NORMAL' | 'MASTER' = 'NORMAL',
) => {
  const { ledger, cards, cardMoney, shops } = exchange;
  ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(1000), 'deposit');
  const card = cards.add({ type, ownerId: userId, holder: 'A B', phone: '+353850000002' });
  // Source "0" is the spot account.
  cardMoney.transferIn(card, '0', { amount: money(300) });
  return {
    card,
    cardMoney,
    shops,
    buy: (amount: number) => shops.buy(card, { merchant: 'Shop', amount: money(amount), currency: 'USD' }),
    /** Total balance by each service; a single entry if all agree. */
    totals: () => {
      const full = fullBalancesOf(exchange, userId);
      const [coinTotals] = balancesByCoinOf(exchange, userId).bot_account.detail;
      const totalsByService = [
        full.total_in_usdt,
        formatMoney(sumOf(full.bot_account.detail, ({ total_in_usdt }) => money(total_in_usdt))),
        coinTotals?.total_in_usdt,
        olderBalancesOf(exchange, userId).total.total_in_usd,
      ];
      return [...new Set(totalsByService)];
    },
    /** Today's change of the total balance without deposits and withdrawals. New users had nothing at the start of the day. */
    profitOfDay: () => {
      const { deposit_in_usd, withdraw_in_usd } = balancesStatOf(exchange, userId).today_deposit_withdraw;
      const total = money(fullBalancesOf(exchange, userId).total_in_usdt);
      return formatMoney(total - money(deposit_in_usd) + money(withdraw_in_usd));
    },
    /** The part of that outside of the spot account. */
    profitElsewhere: () => {
      const { finance_deposit_in_usd } = balancesStatOf(exchange, userId).today_deposit_withdraw;
      const { all, spot } = totalsOf(exchange, userId);
      return formatMoney(all - spot - money(finance_deposit_in_usd));
    },
    /** Total balance at the start of the day. */
    dayStart: () => formatMoney(exchange.dayStartOf(userId)?.all ?? 0n),
    free: () => formatMoney(ledger.balance(cardAccountOf(card), 'USDT')),
    spot: `${userId}/spot`,
    frozen: () =>
      frozenOf(world, userId).map(({ amount, state, reason_type }) => ({ amount, state, reason_type })),
  };
};
type CardUser = ReturnType<typeof createCardUser>;

const enableTopUp = (card: Card) => {
  card.topUp = {
    enabled: true,
    trigger_amount: '100',
    transfer_amount: '200',
    transfer_source_list: [{ product_id: '0', product_name: 'bot_account' }],
  };
};

interface Case {
  act: (user: CardUser) => void;
  /** Total balance in USDT. Includes amounts held for payments until they settle. */
  now: string;
  aMonthLater: string;
  /** Free card balance a month later. */
  free: string;
}

// The card has 300 USDT. Each purchase costs a fee of 0.5%, which refunds don't return. Held payments settle after an hour.
const cases: Record<string, Case> = {
  'transfer to the card and back': {
    act: ({ cardMoney, card }) => cardMoney.transferOut(card, { amount: money(50) }),
    now: '1000',
    aMonthLater: '1000',
    free: '250',
  },
  'held, then settled': { act: ({ buy }) => buy(100), now: '1000', aMonthLater: '899.5', free: '199.5' },
  rejected: { act: ({ buy }) => buy(400), now: '1000', aMonthLater: '1000', free: '300' },
  'hold released': {
    act: ({ buy, shops }) => shops.release(buy(100)),
    now: '1000',
    aMonthLater: '1000',
    free: '300',
  },
  'settled below the held amount': {
    act: ({ buy, shops }) => shops.settle(buy(200), money(100)),
    now: '899.5',
    aMonthLater: '899.5',
    free: '199.5',
  },
  'settled above the held amount': {
    act: ({ buy, shops }) => shops.settle(buy(100), money(200)),
    now: '799',
    aMonthLater: '799',
    free: '99',
  },
  'partial refund': {
    act: ({ buy, shops }) => {
      const payment = buy(100);
      shops.settle(payment);
      shops.refund(payment, money(40));
    },
    now: '939.5',
    aMonthLater: '939.5',
    free: '239.5',
  },
  'automatic top-up': {
    act: ({ buy, card }) => {
      // Adds 200 when the card's balance falls to 100 or less.
      enableTopUp(card);
      buy(200);
    },
    now: '1000',
    aMonthLater: '799',
    free: '299',
  },
  'settled above the card balance': {
    act: ({ buy, shops }) => shops.settle(buy(100), money(400)),
    now: '598',
    aMonthLater: '598',
    free: '0',
  },
  'debt repaid by a transfer': {
    act: ({ buy, shops, cardMoney, card }) => {
      shops.settle(buy(100), money(400));
      cardMoney.transferIn(card, '0', { amount: money(150) });
    },
    now: '598',
    aMonthLater: '598',
    free: '48',
  },
};

test('all totals agree and count each coin once, now and a month later', async () => {
  const setup = await openCards();
  const users = Object.entries(cases).map(([name, entry], i) => {
    const user = createCardUser(setup, String(30_000_001 + i));
    entry.act(user);
    return { name, user, ...entry };
  });
  expect(users.map(({ name, user }) => [name, ...user.totals()])).toEqual(
    users.map(({ name, now }) => [name, now]),
  );
  // Card payments are no trading losses, and refunds no profits.
  expect(users.map(({ name, user }) => [name, user.profitOfDay()])).toEqual(
    users.map(({ name }) => [name, '0']),
  );
  expect(users.map(({ name, user }) => [name, user.profitElsewhere()])).toEqual(
    users.map(({ name }) => [name, '0']),
  );
  setup.passHours(24 * 31);
  expect(users.map(({ name, user }) => [name, user.free(), user.dayStart(), ...user.totals()])).toEqual(
    users.map(({ name, free, aMonthLater }) => [name, free, aMonthLater, aMonthLater]),
  );
  expect(setup.exchange.ledger.check()).toEqual([]);
});

test('a card debt freezes spot coins until it is repaid', async () => {
  const setup = await openCards();
  const { card, buy, shops, cardMoney, frozen, spot } = createCardUser(setup);
  const payment = buy(100);
  shops.settle(payment, money(400));
  // 400 and the fee of 2, minus the 300 on the card. State 1 means frozen, reason 6 a Visa card's debt.
  expect(frozen()).toEqual([{ amount: '102', state: 1, reason_type: 6 }]);
  cardMoney.transferIn(card, '0', { amount: money(50) });
  expect(frozen()).toMatchObject([{ state: 1 }]);
  shops.refund(payment, money(60));
  // State 2 means released.
  expect(frozen()).toMatchObject([{ state: 2 }]);
  // The 700 that were not on the card, minus the transfer of 50.
  expect(setup.exchange.ledger.balance(spot, 'USDT')).toBe(money(650));
});

test('lists repayments of a Mastercard debt with a link to the payment', async () => {
  const { card, buy, shops, cardMoney, frozen } = createCardUser(await openCards(), undefined, 'MASTER');
  const payment = buy(100);
  shops.settle(payment, money(400));
  const [debt] = frozen();
  cardMoney.transferIn(card, '0', { amount: money(50) });
  cardMoney.transferIn(card, '0', { amount: money(90) });
  const repayments = shops.paymentsOf([card]).filter(({ kind }) => kind === 'repayment');
  expect(repayments.map(({ originalId }) => originalId)).toEqual([payment.id, payment.id]);
  expect(debt).toEqual({
    amount: formatMoney(sumOf(repayments, ({ amount }) => amount)),
    state: 1,
    // A Mastercard's debt.
    reason_type: 7,
  });
});

test('a debt above the spot balance freezes the whole balance', async () => {
  const setup = await openCards();
  const { card, buy, shops, cardMoney, frozen, spot, totals } = createCardUser(setup);
  const { ledger } = setup.exchange;
  ledger.move(spot, houseAccount, 'USDT', money(680), 'withdrawal');
  shops.settle(buy(100), money(400));
  // The debt is 102, but only 20 remain in the spot account.
  expect(frozen()).toMatchObject([{ amount: '20', state: 1 }]);
  // 20 in the spot account and 300 on the card, minus the payment of 400 and its fee of 2.
  expect(totals()).toEqual(['-82']);
  ledger.move(houseAccount, spot, 'USDT', money(102), 'deposit');
  cardMoney.transferIn(card, '0', { amount: money(102) });
  expect(frozen()).toMatchObject([{ state: 2 }]);
  expect(totals()).toEqual(['20']);
});
