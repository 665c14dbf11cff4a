import { map, type Observable } from 'rxjs';
import { CancelledSince, type Found } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  bound,
  dataOf,
  defineRecord,
  type Field,
  flag,
  flagOf,
  id as idField,
  recordsOf,
  requireList,
  textList,
  textOf,
  texts,
  time,
  toEnumValue,
  word,
} from '@/network/answer/fields';
import { named } from '@/network/named';
import type { Question } from '@/network/query/cache';
import { type Fields, hosts, question, sendChange } from '@/network/request/ask';
import { Constants } from '@/platform/build/constants';

export const CardBindPlatform = {
  WEB: 'web',
  IOS: 'mobile_app_ios',
  ANDROID: 'mobile_app_android',
} as const;
export type CardBindPlatform = (typeof CardBindPlatform)[keyof typeof CardBindPlatform];
export const ownPlatform: CardBindPlatform = Constants.isIos
  ? CardBindPlatform.IOS
  : CardBindPlatform.ANDROID;

export const CardBindDetailStatus = named('init', 'bind', 'unbind');
export type CardBindDetailStatus = keyof typeof CardBindDetailStatus;

export const CardOrderStatus = named('init', 'pending', 'success', 'abnormal', 'timeout');
export type CardOrderStatus = keyof typeof CardOrderStatus;

const toCard = defineRecord({
  ...texts('brand', 'lastDigits', 'expiry'),
  id: idField('card_id'),
  isExpired: flag(),
  // A card that is listed without a word can pay.
  status: {
    read: (value) => (textOf(value) === undefined ? 'bind' : toEnumValue(CardBindDetailStatus, value)),
  },
});
/** A card that the card service keeps. The app knows its last digits only. */
export type BankCard = ReturnType<typeof toCard>;
export const canPay = ({ isExpired, status }: BankCard): boolean => !isExpired && status === 'bind';

const toCardOrder = defineRecord({
  ...texts('brand', 'lastDigits', 'coin', 'coinAmount', 'fiat', 'amount', 'fee', 'clientOrderId'),
  id: idField('order_id'),
  time: time('create_time'),
  status: word(CardOrderStatus),
});
/** Coins bought by card. */
export type CardOrder = ReturnType<typeof toCardOrder>;

const toLimits = defineRecord({
  ...texts('fiat', 'min', 'dailyUsed'),
  max: bound(),
  daily: bound(),
});
/** What may be paid by card, in one currency. */
export type CardLimits = ReturnType<typeof toLimits>;

/** A purchase as the user has chosen it. */
export interface CardPurchase {
  cardId: string;
  amount: string;
  fiat: string;
  coin: string;
  /** How many coins were typed, where it wasn't the payment: that moves with the price then. */
  typedCoins?: string;
}

/** The next payment for the same is known as the same purchase, whichever card it is made with. */
export const purchaseWishOf = ({ amount, fiat, coin, typedCoins }: CardPurchase) =>
  typedCoins === undefined ? { coin, fiat, amount } : { coin, fiat, typedCoins };

const get = (path: string, data?: Fields) => question(`${hosts().fiatUnionHost}/card/${path}`, data);
const post = (path: string, data: Fields, once?: string) =>
  sendChange(`${hosts().fiatUnionHost}/card/${path}`, data, { ...(once && { once }) });

/** Holds unless the service says otherwise. */
const flagUnlessDenied: Field<boolean> = {
  read: (value) => (textOf(value) === undefined && value !== false) || flagOf(value),
};

/** The currencies in which cards can pay, and whether their users need a phone number. */
export const getCardFiatList = () =>
  get('fiats').pipe(map(defineRecord({ list: textList(), check_phone: flagUnlessDenied })));
export const getCardPrice = (coin: string, fiat: string) =>
  get('price', { coin, fiat }).pipe(map((answer) => textOf(dataOf(answer).rate)));
/** The ways to pay that the app offers. */
export const getMoneyConfig = () =>
  get('config').pipe(map((answer) => recordsOf(dataOf(answer).app).map(({ type }) => textOf(type))));
/** Whether the billing address is known. The name can be from the identity check. */
export const getCardAddressStatus = () =>
  get('address').pipe(map(defineRecord({ status: flag(), ...texts('firstname', 'lastname') })));
export const cardHolder = { key: ['card', 'holder'], ask: getCardAddressStatus };
export const getCardOrderFee = (amount: string, fiat: string, platform: CardBindPlatform, card_id: string) =>
  get('fee', { amount, fiat, platform, card_id }).pipe(map((answer) => textOf(dataOf(answer).fee)));
/** Whether the exchange agrees to a payment. */
export const cardOrderCheck = (amount: string, fiat: string, coin: string) =>
  post('order_check', { amount, fiat, coin }).pipe(map(defineRecord({ success: flag() })));
/** Gives the page on which the card service takes a card. */
export const cardBind = (platform: CardBindPlatform, name: string) =>
  post('bind', { platform, name }).pipe(map((answer) => textOf(dataOf(answer).url)));
export const deleteCard = (card_id: string) => post('delete', { card_id });
export const saveBillingAddress = (address: Fields) => post('address', address);

export const cardLimits = (fiat: string): Question<CardLimits> => ({
  key: ['card', 'limits', fiat],
  ask: () => get('limits', { fiat }).pipe(map(toLimits)),
});
export const cards: Question<BankCard[]> = {
  key: ['card', 'list'],
  ask: () => get('list').pipe(map((answer) => requireList(answer, 'list').map(toCard))),
};
export const cardOrder = (id: string): Question<CardOrder> => ({
  key: ['card', 'orders', id],
  ask: () => get(`orders/${encodeURIComponent(id)}`).pipe(map(toCardOrder)),
});

/** The newest first; of all states when none is named. */
export const getCardOrders = (query: {
  page: number;
  pageSize: number;
  status?: CardOrderStatus[];
}): Observable<CardOrder[]> =>
  get('orders', { ...query, status: query.status?.join(',') }).pipe(
    map((answer) => requireList(answer, 'list').map(toCardOrder)),
  );

export const payByCard = ({ cardId, amount, fiat, coin }: CardPurchase, id: string): Observable<CardOrder> =>
  post('orders', { card_id: cardId, amount, fiat, coin }, id).pipe(map(toCardOrder));

const failed: ReadonlySet<unknown> = new Set<CardOrderStatus>(['abnormal', 'timeout']);

/** Finds the order of a payment whose response was lost. `amounts`: what its attempts were to charge. */
export const findCardOrder = (
  { amount: latest, fiat, coin }: CardPurchase,
  sent: SentRequest,
  amounts: readonly string[] = [latest],
): Observable<Found<CardOrder>> =>
  getCardOrders({ page: 1, pageSize: 10 }).pipe(
    map((orders) => {
      const marks = { id: 'id', ownId: 'clientOrderId', time: 'time' } as const;
      const found = amounts
        .map((amount) => findCreatedRecord(orders, sent, marks, { amount, fiat, coin }))
        .find((order) => order !== undefined);
      return found && failed.has(found.status) ? new CancelledSince(found) : found;
    }),
  );
