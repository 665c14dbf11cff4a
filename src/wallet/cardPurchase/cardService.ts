import { map, type Observable } from 'rxjs';
import {
  defineRecord,
  enumValue,
  type Field,
  flag,
  id as idField,
  optionalLimit,
  requireList,
  textList,
  texts,
  time,
  toBoolean,
  toEnumValue,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { type Fields, hosts, sendChange, sendQuery } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';

// Requests for purchases of coins by bank card: the saved cards, prices and fees, and the orders. `payForCoins` charges a card.
// After a lost response, `findCardOrder` searches for the order.

export const CardBindPlatform = {
  WEB: 'web',
  IOS: 'mobile_app_ios',
  ANDROID: 'mobile_app_android',
} as const;
export type CardBindPlatform = (typeof CardBindPlatform)[keyof typeof CardBindPlatform];
/** Browsers use the value of Android. */
export const ownPlatform: CardBindPlatform = Constants.isIos
  ? CardBindPlatform.IOS
  : CardBindPlatform.ANDROID;

/** `init`: being checked. `bind`: can pay. `unbind`: rejected. */
export const CardBindDetailStatus = stringEnum('init', 'bind', 'unbind');
export type CardBindDetailStatus = keyof typeof CardBindDetailStatus;

/**
 * `init` and `pending`: the payment is being processed. `abnormal` and `timeout`: the user got no coins, but the card may have
 * been charged.
 */
export const CardOrderStatus = stringEnum('init', 'pending', 'success', 'abnormal', 'timeout');
export type CardOrderStatus = keyof typeof CardOrderStatus;

const toCard = defineRecord({
  ...texts('brand', 'lastDigits', 'expiry'),
  id: idField('card_id'),
  isExpired: flag(),
  // Cards without a status can pay.
  status: {
    read: (value) =>
      toOptionalText(value) === undefined ? 'bind' : toEnumValue(CardBindDetailStatus, value),
  },
});
/** A card saved at the card service. The app only gets its last digits. */
export type BankCard = ReturnType<typeof toCard>;
export const canPay = ({ isExpired, status }: BankCard): boolean => !isExpired && status === 'bind';

const toCardOrder = defineRecord({
  ...texts('brand', 'lastDigits', 'coin', 'coinAmount', 'fiat', 'amount', 'fee', 'clientOrderId'),
  id: idField('order_id'),
  time: time('create_time'),
  status: enumValue(CardOrderStatus),
});
/** A purchase of coins by card. `amount` is the payment including `fee`, both in `fiat`; `coinAmount` is in coins. */
export type CardOrder = ReturnType<typeof toCardOrder>;

const toLimits = defineRecord({
  ...texts('fiat', 'min', 'dailyUsed'),
  max: optionalLimit(),
  daily: optionalLimit(),
});
/** Limits for card payments in a currency. `max` for one payment and `daily` are undefined if there is no such limit. */
export type CardLimits = ReturnType<typeof toLimits>;

/** The user's input. */
export interface CardPurchase {
  cardId: string;
  /** Payment in the currency `fiat`, including the card fee. */
  amount: string;
  fiat: string;
  coin: string;
  /** Quantity of coins, if the user typed that. `amount` is then calculated from it, and changes with the price. */
  typedCoins?: string;
}

/** Identifies a retry of the same purchase, also with another card. */
export const purchaseDedupeKeyOf = ({ amount, fiat, coin, typedCoins }: CardPurchase) =>
  typedCoins === undefined ? { coin, fiat, amount } : { coin, fiat, typedCoins };

const get = (path: string, data?: Fields) => sendQuery(`${hosts().fiatUnionHost}/card/${path}`, data);
const post = (path: string, data: Fields, requestId?: string) =>
  sendChange(`${hosts().fiatUnionHost}/card/${path}`, data, { ...(requestId && { once: requestId }) });

/** A flag that is true if the server omits it. */
const flagDefaultTrue: Field<boolean> = {
  read: (value) => {
    // `toOptionalText` returns undefined for missing values, but also for `false`, which isn't missing.
    const isOmitted = value !== false && toOptionalText(value) === undefined;
    return isOmitted || toBoolean(value);
  },
};

/** Currencies for card payments, and whether a phone number is required. */
export const getCardFiatList = () =>
  get('fiats').pipe(map(defineRecord({ list: textList(), check_phone: flagDefaultTrue })));
/** Price of one coin in the currency `fiat`. */
export const getCardPrice = (coin: string, fiat: string) =>
  get('price', { coin, fiat }).pipe(map((response) => toOptionalText(toRecordOrEmpty(response).rate)));
/** Payment methods available in the app, such as "card" or "bank". */
export const getMoneyConfig = () =>
  get('config').pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).app).map(({ type }) => toOptionalText(type))),
  );
/** Returns whether the billing address is saved, and the user's name, which can come from the identity verification. */
export const getCardAddressStatus = () =>
  get('address').pipe(map(defineRecord({ status: flag(), ...texts('firstname', 'lastname') })));
export const cardHolder = { key: ['card', 'holder'], queryFn: getCardAddressStatus };
/**
 * Card fee of a payment of `amount`. `fee` is in the currency `fiat`, and rounded to its decimals. `feeRate` is the unrounded fee as a
 * fraction of the payment, such as 0.02.
 */
export const getCardFeeTerms = (amount: string, fiat: string, platform: CardBindPlatform, card_id: string) =>
  get('fee', { amount, fiat, platform, card_id }).pipe(
    map((response) => {
      const { fee, fee_rate } = toRecordOrEmpty(response);
      return { fee: toOptionalText(fee), feeRate: toOptionalText(fee_rate) };
    }),
  );
/** Only the `fee` of `getCardFeeTerms`. */
export const getCardOrderFee = (...payment: Parameters<typeof getCardFeeTerms>) =>
  getCardFeeTerms(...payment).pipe(map(({ fee }) => fee));
/** Asks the exchange whether it accepts a payment. */
export const cardOrderCheck = (amount: string, fiat: string, coin: string) =>
  post('order_check', { amount, fiat, coin }).pipe(map(defineRecord({ success: flag() })));
/** Returns the URL of the card service's page where the user adds a card. `name`: the name on the card. */
export const cardBind = (platform: CardBindPlatform, name: string) =>
  post('bind', { platform, name }).pipe(map((response) => toOptionalText(toRecordOrEmpty(response).url)));
export const deleteCard = (card_id: string) => post('delete', { card_id });
export const saveBillingAddress = (address: Fields) => post('address', address);

export const cardLimits = (fiat: string): ServerQuery<CardLimits> => ({
  key: ['card', 'limits', fiat],
  queryFn: () => get('limits', { fiat }).pipe(map(toLimits)),
});
export const cards: ServerQuery<BankCard[]> = {
  key: ['card', 'list'],
  queryFn: () => get('list').pipe(map((response) => requireList(response, 'list').map(toCard))),
};
export const cardOrder = (id: string): ServerQuery<CardOrder> => ({
  key: ['card', 'orders', id],
  queryFn: () => get(`orders/${encodeURIComponent(id)}`).pipe(map(toCardOrder)),
});

/** Newest first. Includes all states if `status` is omitted. */
export const getCardOrders = (query: {
  page: number;
  pageSize: number;
  status?: CardOrderStatus[];
}): Observable<CardOrder[]> =>
  get('orders', { ...query, status: query.status?.join(',') }).pipe(
    map((response) => requireList(response, 'list').map(toCardOrder)),
  );

/** A page of card orders, newest first, for `rowsSince` and `pagesUntil`. */
export const cardOrderPage = (page = '1') =>
  getCardOrders({ page: Number(page), pageSize: 10 }).pipe(
    map((rows) => ({ rows, next: rows.length < 10 ? undefined : String(Number(page) + 1) })),
  );

/** Charges the card. A retry sends the same `requestId`, by which the server recognizes it. */
export const payByCard = (
  { cardId, amount, fiat, coin }: CardPurchase,
  requestId: string,
): Observable<CardOrder> =>
  post('orders', { card_id: cardId, amount, fiat, coin }, requestId).pipe(map(toCardOrder));

export const hasPaymentFailed = ({ status }: CardOrder): boolean =>
  status === 'abnormal' || status === 'timeout';

/** The latest purchases whose payment is still being processed. */
export const getOpenCardOrders = (): Observable<CardOrder[]> =>
  getCardOrders({ page: 1, pageSize: 50, status: ['init', 'pending'] }).pipe(
    // Filtered again, so that ended orders don't count if the server ignores `status`. Unknown statuses count as open.
    map((orders) => orders.filter((order) => order.status !== 'success' && !hasPaymentFailed(order))),
  );
