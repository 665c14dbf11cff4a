// Simulates the prices for purchases with fiat money.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { rates } from '../../app/filesService';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { houseAccount } from '../../exchange/ledger';
import { divide, type Money, money, multiply, parseMoney, roundDown } from '../../exchange/money';

/** Price of one US dollar by currency. */
const fiatPerDollar = new Map<string, Money>(
  Object.entries({ USD: 1, ...rates }).map(([fiat, rate]) => [fiat, money(String(rate))]),
);
/** Currencies with which users can pay. Each needs an exchange rate in `rates`. */
export const fiats = ['USD', 'EUR', 'GBP', 'BRL', 'JPY', 'PLN', 'TRY'];
/** Factor between market price and purchase price. */
const priceFactor = money('1.01');
const coinDecimals = 8;

export interface Price {
  fiat: string;
  coin: string;
  /** Price of one coin in the currency. */
  rate: Money;
}

/** Price at which the exchange sells a coin for fiat money. */
export const fiatPriceOf = (exchange: Exchange, coin: unknown, fiat: unknown): Price => {
  const fiatRate = fiats.includes(String(fiat)) ? fiatPerDollar.get(String(fiat)) : undefined;
  const isSold = coin === 'USDT' || exchange.market.find(`${String(coin)}/USDT`)?.kind === 'spot';
  if (!fiatRate || !isSold)
    throw new RejectedRequestError(511_000, 'this coin is not sold for this currency');
  const marketPrice = multiply(usdPriceOf(exchange, String(coin)), fiatRate);
  return { coin: String(coin), fiat: String(fiat), rate: roundDown(multiply(marketPrice, priceFactor), 8) };
};

/** Amount of coins for a payment, after the fee. Payment and fee are in the currency. */
export const boughtFor = ({ rate }: Price, paid: Money, fee = 0n): Money =>
  roundDown(divide(paid - fee, rate), coinDecimals);

/** Value in dollars, for comparisons with limits. */
export const dollarsFor = (fiat: string, amount: Money): Money =>
  divide(amount, fiatPerDollar.get(fiat) ?? money(1));
/** Converts dollars to a currency. */
export const fiatFor = (fiat: string, dollars: Money): Money =>
  multiply(dollars, fiatPerDollar.get(fiat) ?? money(1));

export const readPayment = (value: unknown): Money => {
  const amount = parseMoney(value);
  if (!amount || amount <= 0n) throw new RejectedRequestError(511_000, 'invalid amount');
  return amount;
};

interface Purchase extends Pick<Price, 'fiat' | 'coin'> {
  id: string;
  userId: string;
  paid: Money;
  received: Money;
}
const paymentsIn = oncePerWorld(() => new Map<string, Money>());
/** Paid amount of a purchase in dollars, including fees. */
export const paymentOf = (world: World, id = ''): Money | undefined => paymentsIn(world).get(id);

/** Credits the coins of a purchase. The user has paid by card or bank transfer, so no balance is debited. */
export const creditPurchase = (
  world: World,
  exchange: Exchange,
  { id, userId, fiat, coin, paid, received }: Purchase,
) => {
  paymentsIn(world).set(id, dollarsFor(fiat, paid));
  exchange.ledger.move(houseAccount, `${userId}/spot`, coin, received, 'purchase', id);
  exchange.tellBalance(userId);
};
