// Simulates flexible deposits.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { houseAccount } from '../../ledger';
import { formatMoney, type Money, money, multiply, parseMoney } from '../../money';
import { aboveMaximumError, belowMinimumError } from '../shares';

/** Coins of flexible deposits with their daily interest rate as a fraction, and the minimum and maximum amount. */
export const depositTerms = new Map(
  (
    [
      ['USDT', '0.0001', '10', '200000'],
      ['USDC', '0.0001', '10', '200000'],
      ['BTC', '0.00002', '0.0005', '5'],
      ['ETH', '0.00004', '0.005', '80'],
      ['SOL', '0.00008', '0.1', '2000'],
    ] as const
  ).map(([coin, rate, minInvestment, most]) => [
    coin as string,
    { rate: money(rate), minInvestment: money(minInvestment), most: money(most) },
  ]),
);

const termsOf = (coin: unknown) => {
  const terms = depositTerms.get(String(coin));
  if (!terms) throw new RejectedRequestError(-1, `${String(coin)} earns no interest`);
  return terms;
};
const amountOf = ({ amount }: JsonObject): Money => parseMoney(amount) ?? 0n;

/** Flexible deposit: coins earn daily interest and can be withdrawn at any time. */
export const flexibleDeposit: Kind = {
  type: 'flexible_deposit',
  isBot: false,
  // A deposit doesn't trade, but every type needs a pair.
  complete: (request) => ({
    ...request,
    base: request.coin === 'USDT' ? 'BTC' : request.coin,
    quote: 'USDT',
  }),
  terms: (request) => {
    const { minInvestment, most } = termsOf(request.coin);
    if (amountOf(request) < minInvestment) throw belowMinimumError(minInvestment);
    if (amountOf(request) > most) throw aboveMaximumError(most);
    return { funds: [[String(request.coin), amountOf(request)]], minInvestment };
  },
  start: (desk, request) => {
    const coin = String(request.coin);
    const { rate, minInvestment, most } = termsOf(coin);
    /** Interest that the user has not collected yet. */
    let accrued = 0n;
    const principal = () => desk.botBalance(coin) - accrued;
    const pay = () => {
      const interest = multiply(principal(), rate);
      desk.core.ledger.move(houseAccount, desk.ledgerAccount, coin, interest, 'interest', desk.id);
      accrued += interest;
      desk.at(desk.now() + day, pay);
      desk.changed();
    };
    desk.at(desk.now() + day, pay);
    return {
      record: () => ({ coin, amount: formatMoney(principal()), accrued: formatMoney(accrued) }),
      close: () => {
        // All interest is paid out with the balance.
        accrued = 0n;
      },
      // Actions need no `desk.changed`: the exchange sends changes after each of them.
      actions: {
        invest: (body) => {
          const amount = amountOf(body);
          if (amount < minInvestment) throw belowMinimumError(minInvestment);
          if (principal() + amount > most) throw aboveMaximumError(most - principal());
          desk.transfer('investment', 'in', amount, coin);
        },
        redeem: (body) => {
          const amount = amountOf(body);
          if (amount <= 0n || amount > principal()) throw aboveMaximumError(principal());
          // Withdrawing everything also pays out the remaining interest.
          if (amount === principal()) desk.end();
          else desk.transfer('investment', 'out', amount, coin);
        },
        collect: () => {
          if (accrued === 0n) throw new RejectedRequestError(-1, 'there is nothing to collect');
          const amount = accrued;
          accrued = 0n;
          desk.transfer('profit', 'out', amount, coin);
          return { amount: formatMoney(amount) };
        },
      },
    };
  },
};
