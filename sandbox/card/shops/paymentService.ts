// Simulates the card issuers' service for payments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { formatMoney } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { type JsonObject, jsonObjectsIn } from '../../market/wire';
import { type IssuerRoute, registerForBothIssuers } from '../bothIssuers';
import { type Card, cardCoin, type Issuer, issuerOf } from '../cards/cards';
import { lastDigitsOf } from '../cards/cardService';
import { hasFile } from '../files/sensitiveFiles';
import { recordPage } from '../recordPage';
import { billingCurrency, type Payment, type PaymentKind, totalOf } from './payments';

/** Names of fields, types and statuses in each issuer's API. */
const apiNames: Record<
  Issuer,
  {
    /**
     * Also the query parameter by which `transaction` looks up a payment.
     */
    id: string;
    /**
     * Also the query parameter by which `listPayments` filters.
     */
    type: string;
    related: string;
    /**
     * Several kinds can share a name, so a filter by type can match more than one: "C" finds
     * purchases, cash withdrawals and fees.
     */
    kinds: Record<PaymentKind, string>;
    /**
     * Mastercard's "FAIL" stands for both rejected and released payments, and a filter by that
     * status returns both.
     */
    states: Record<Payment['state'], string>;
  }
> = {
  card: {
    id: 'tx_id',
    type: 'tx_type',
    related: 'related_tx_id',
    kinds: {
      payment: 'PAYMENT',
      atm: 'ATM',
      refund: 'REFUND',
      credit: 'REFUND',
      reversal: 'REVERSAL',
      fee: 'FEE',
      repayment: 'FEE',
    },
    states: { held: 'PENDING', settled: 'SUCCESS', rejected: 'FAIL', released: 'RELEASED' },
  },
  master_card: {
    id: 'txn_id',
    type: 'txn_type',
    related: 'related_txn_id',
    // "C" is a payment, "R" a refund, "A" an adjustment and "D" a credit.
    kinds: {
      payment: 'C',
      atm: 'C',
      fee: 'C',
      refund: 'R',
      reversal: 'R',
      repayment: 'A',
      credit: 'D',
    },
    states: { held: 'PENDING', settled: 'SUCCESS', rejected: 'FAIL', released: 'FAIL' },
  },
};

/**
 * Builds the record under the issuer's own field names. The related id points both ways: a refund
 * names its purchase, and a purchase names its latest refund, reversal or repayment. Fields that
 * are undefined disappear from the JSON, and for Visa the spread of `false` adds nothing.
 */
const toWire = (payment: Payment) => {
  const { card, origin, amount, vouchers } = payment;
  const issuer = issuerOf(card);
  const { id, type, related, kinds, states } = apiNames[issuer];
  return {
    [id]: payment.id,
    [type]: kinds[payment.kind],
    [related]: payment.originalId ?? payment.latestFollowUpId,
    status: states[payment.state],
    card_id: card.id,
    card_number: lastDigitsOf(card),
    merchant_name: payment.merchant,
    create_at: payment.time,
    amount: formatMoney(amount),
    coin: cardCoin,
    fee_amount: formatMoney(payment.fee),
    cross_fee_amount: formatMoney(payment.crossFee),
    atm_withdraw_fee_amount: formatMoney(payment.cashFee),
    // The billed amount. One USDT counts as one dollar.
    account_markup_amount: formatMoney(amount),
    account_currency: billingCurrency,
    origin_amount: formatMoney(origin.amount),
    origin_currency: origin.currency,
    reason_map: payment.rejection && { en: payment.rejection },
    restricted_country_reason: payment.closedCountry,
    reimb_voucher_remark: vouchers?.remark,
    reimb_voucher_file: vouchers?.files,
    ...(issuer === 'master_card' && {
      total_amount: formatMoney(totalOf(payment)),
      total_amount_coin: cardCoin,
      rebate: payment.rebate === undefined ? undefined : formatMoney(payment.rebate),
    }),
  };
};

/**
 * Filters are compared with the issuer's names, not the internal ones, so they accept the same
 * values that `toWire` writes into the records.
 */
const listPayments: IssuerRoute = ({ exchange, userId, query }, issuer) => {
  // Without times, the range runs from 0 to infinity. Both bounds are inclusive, and a bound that
  // isn't a number matches no payment.
  const { card_id, start_time = 0, end_time = Infinity, status } = query;
  const { type, kinds, states } = apiNames[issuer];
  const cards = card_id
    ? [exchange.cards.find(userId, card_id, issuer)]
    : exchange.cards.usableBy(userId, issuer);
  // `paymentsOf` returns the newest first, and the filters keep that order.
  const payments = exchange.shops
    .paymentsOf(cards)
    .filter(({ time }) => time >= Number(start_time) && time <= Number(end_time))
    .filter(({ kind }) => !query[type] || kinds[kind] === query[type])
    .filter(({ state }) => !status || states[state] === status);
  // Pages are cut from the filtered list. If the filters change between two requests, the cursor's
  // record may be gone from it, and `recordPage` then starts again at the first page.
  return recordPage(payments, query, toWire);
};

/** Finds a payment of a card that the user owns or shares. Without `issuer`, cards of both issuers are searched. */
const paymentFor = ({ exchange, userId }: RequestContext, id: unknown, issuer?: Issuer): Payment => {
  // Searches the payments of all users, so the check of the card below is what keeps other users'
  // payments out. Both failures give the same code and message, so a caller can't tell a foreign
  // payment from an unknown one.
  const payment = exchange.shops.find(id);
  // `includes` compares object identity: the payment must hold the very card object that
  // `usableBy` returns.
  const canUse = (card: Card) => exchange.cards.usableBy(userId, issuer).includes(card);
  if (!canUse(payment.card)) throw new RejectedRequestError(511_010, 'unknown payment');
  return payment;
};

/**
 * Entries that fail this test are dropped from the upload without an error.
 */
const isFile = (item: JsonObject): item is { file_key: string; file_name: string } =>
  typeof item.file_key === 'string' && typeof item.file_name === 'string';

/** Replaces all vouchers of a payment: receipts that users upload. For both issuers, the payment's id is in `tx_id`. */
const saveVouchers = (context: RequestContext) => {
  const { tx_id, reimb_voucher_remark: remark, reimb_voucher_file: files } = context.body;
  // Without an issuer, because this one route serves the cards of both.
  const payment = paymentFor(context, tx_id);
  if (payment.kind !== 'payment') throw new RejectedRequestError(511_018, 'only purchases have vouchers');
  if (payment.state !== 'settled')
    throw new RejectedRequestError(511_020, 'this payment has not been settled');
  // The list replaces the old one, so files that are to stay must be sent again. An empty list
  // passes the check below and removes them all.
  const vouchers = jsonObjectsIn(files).filter(isFile);
  // The card's other user may have added some of them.
  const existingFiles = new Set(payment.vouchers?.files.map(({ file_key }) => file_key));
  // A file already on this payment is accepted whoever uploaded it; a new one must belong to the
  // user. Otherwise, one user of a shared card couldn't save a list that includes the other's
  // receipts.
  if (
    !vouchers.every(
      ({ file_key: key }) => existingFiles.has(key) || hasFile(context.world, context.userId, key),
    )
  )
    throw new RejectedRequestError(511_019, 'these are not your files');
  payment.vouchers = { remark: String(remark), files: vouchers };
  return {};
};

export const paymentService: Service = {
  hosts: ['straitsXHost'],
  register: (app, world) => {
    registerForBothIssuers(app, world, 'get', {
      transactions: listPayments,
      // The name of the id parameter depends on the issuer: `tx_id` for Visa and `txn_id` for
      // Mastercard. Passing the issuer on also keeps a payment of the other issuer's card from
      // being found here.
      transaction: (context, issuer) =>
        toWire(paymentFor(context, context.query[apiNames[issuer].id], issuer)),
    });
    app.post('/v1/transaction/reim_voucher/save', authenticatedRoute(world, saveVouchers));
  },
};
