import { map, type Observable } from 'rxjs';
import { findSent, type Sent } from '@/component/change/findSent';
import { named } from '@/network/named';
import type { Question } from '@/network/query/cache';
import { Constants } from '@/platform/constants';
import {
  defineRecord,
  flag,
  numberOf,
  oneOf,
  recordsOf,
  text,
  textOf,
  texts,
} from '@/trade_api/orders/fields';
import { type Fields, hosts, question, sendChange } from '@/trade_api/requests';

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
  id: { from: 'card_id', read: (value) => textOf(value) ?? '' },
  isExpired: flag(),
  status: oneOf(CardBindDetailStatus, 'bind'),
});
/** A card that the card service keeps. The app knows its last digits only. */
export type BankCard = ReturnType<typeof toCard>;
export const canPay = ({ isExpired, status }: BankCard): boolean => !isExpired && status === 'bind';

const toCardOrder = defineRecord({
  ...texts('brand', 'lastDigits', 'coin', 'coinAmount', 'fiat', 'amount', 'fee', 'clientOrderId'),
  id: { from: 'order_id', read: (value) => textOf(value) ?? '' },
  time: { from: 'create_time', read: numberOf },
  status: oneOf(CardOrderStatus, 'pending'),
});
/** Coins bought by card. */
export type CardOrder = ReturnType<typeof toCardOrder>;

const toLimits = defineRecord({ ...texts('fiat', 'min', 'max', 'daily'), dailyUsed: text() });
/** What may be paid by card, in one currency. */
export type CardLimits = ReturnType<typeof toLimits>;

/** A purchase as the user has chosen it. */
export interface CardPurchase {
  cardId: string;
  amount: string;
  fiat: string;
  coin: string;
}

const get = <Data>(path: string, data?: Fields) =>
  question<Data>(`${hosts().fiatUnionHost}/card/${path}`, data);
const post = <Data>(path: string, data: Fields, once?: string) =>
  sendChange<Data>(`${hosts().fiatUnionHost}/card/${path}`, data, { ...(once && { once }) });

export const getCardFiatList = () => get<{ list?: string[]; check_phone?: boolean }>('fiats');
export const getCardPrice = (coin: string, fiat: string) =>
  get<{ rate?: string | number }>('price', { coin, fiat });
export const getMoneyConfig = () => get<{ app?: { type: string }[] }>('config');
export const getCardAddressStatus = () =>
  get<{ status?: boolean; firstname?: string; lastname?: string }>('address');
export const getCardOrderFee = (amount: string, fiat: string, platform: CardBindPlatform, card_id: string) =>
  get<{ fee?: string }>('fee', { amount, fiat, platform, card_id });
export const cardOrderCheck = (amount: string, fiat: string, coin: string) =>
  post<{ success?: boolean }>('order_check', { amount, fiat, coin });
/** Gives the page on which the card service takes a card. */
export const cardBind = (platform: CardBindPlatform, name: string) =>
  post<{ url?: string }>('bind', { platform, name });
export const deleteCard = (card_id: string) => post<unknown>('delete', { card_id });
export const saveBillingAddress = (address: Fields) => post<unknown>('address', address);

export const cardLimits = (fiat: string): Question<CardLimits> => ({
  key: ['card', 'limits', fiat],
  ask: () => get<Fields>('limits', { fiat }).pipe(map(toLimits)),
});
export const cards: Question<BankCard[]> = {
  key: ['card', 'list'],
  ask: () => get<Fields>('list').pipe(map(({ list }) => recordsOf(list).map(toCard))),
};
export const cardOrder = (id: string): Question<CardOrder> => ({
  key: ['card', 'orders', id],
  ask: () => get<Fields>(`orders/${encodeURIComponent(id)}`).pipe(map(toCardOrder)),
});

/** The newest first; of all states when none is named. */
export const getCardOrders = (query: {
  page: number;
  pageSize: number;
  status?: CardOrderStatus[];
}): Observable<CardOrder[]> =>
  get<Fields>('orders', { ...query, status: query.status?.join(',') }).pipe(
    map(({ list }) => recordsOf(list).map(toCardOrder)),
  );

export const payByCard = ({ cardId, amount, fiat, coin }: CardPurchase, id: string): Observable<CardOrder> =>
  post<Fields>('orders', { card_id: cardId, amount, fiat, coin }, id).pipe(map(toCardOrder));

/** What came of a payment whose answer was lost. */
export const findCardOrder = (
  { amount, fiat, coin }: CardPurchase,
  sent: Sent,
): Observable<CardOrder | undefined> =>
  getCardOrders({ page: 1, pageSize: 10 }).pipe(
    map((orders) =>
      findSent(orders, sent, { id: 'id', ownId: 'clientOrderId', time: 'time' }, { amount, fiat, coin }),
    ),
  );
