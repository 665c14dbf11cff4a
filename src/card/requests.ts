import { catchError, EMPTY, expand, forkJoin, map, type Observable, of, reduce, switchMap, take } from 'rxjs';
import type { PagedQuestion } from '@/component/list/usePagedList';
import { cursorOf, type Data, dataOf, numberOf, recordsOf, requireList } from '@/network/answer/fields';
import { type Read, reader } from '@/network/query/reader';
import { type Fields, given, hosts, question } from '@/network/request/ask';
import { issuers } from './issuers';
import { kindOf } from './kinds';
import {
  type Card,
  type CardBalance,
  type CardIssuer,
  type CardPayment,
  type PaymentKind,
  type PaymentStatus,
  toApproval,
  toAprTask,
  toAutoTransfer,
  toCard,
  toCardBalance,
  toCardConfig,
  toCardProfit,
  toCardTransfer,
  toDayProfit,
  toDelivery,
  toEquity,
  toInviteInfo,
  toPayment,
  toPendingCount,
  toRebate,
  toSpendingLimits,
  toTransferSource,
  toTripOrder,
  toVerifyMethod,
} from './terms';
import { followers } from './wayBetween';

const pageSize = 20;
/** More refunds than on these since a payment are not looked through. */
const maxPages = 5;

/** By what a request is asked for one card. */
export type CardKey = Pick<Card, 'card_id' | 'issuer'>;

const ask = (path: string, data: Fields) => question(`${hosts().straitsXHost}/${path}`, given(data));

const read = reader('payCard', ask);

const readList = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
  name = 'list',
): Read<Item[]> => read(path, data, (reply) => requireList(reply, name).map(convert));

const readPages = <Item>(path: string, data: Fields, convert: (item: Data) => Item): PagedQuestion<Item> => ({
  key: ['payCardPages', path, data],
  ask: (page_cursor) =>
    ask(path, { limit: pageSize, ...data, page_cursor }).pipe(
      map((reply) => {
        const rows = requireList(reply, 'records').map(convert);
        return { rows, next: rows.length ? cursorOf(dataOf(reply).page_cursor) : undefined };
      }),
    ),
});

/** Shared cards with money are told with their balance: one without it holds nothing. */
export const toSharedBalance = ({ card_id, balance }: Data) => {
  const free = balance ?? '0';
  return toCardBalance({ card_id, coin: 'USDT', free, assets: free, frozen: '0', points: 0 });
};

const askShared = (share_card_type: 'FAMILY' | 'CORPORATE') =>
  ask('share_card/balance', { share_card_type }).pipe(
    map((reply) => requireList(reply).map(toSharedBalance)),
  );

const idsOfShared = (type: 'FAMILY' | 'CORPORATE') =>
  askShared(type).pipe(
    map((balances) => balances.map(({ card_id }) => card_id)),
    catchError(() => of<string[]>([])),
  );

/** Where their list doesn't tell the kinds of cards, those that stand among the shared ones are shared. */
const withKinds = (cards: Card[]): Observable<Card[]> => {
  if (!cards.some(({ isKindUntold }) => isKindUntold)) return of(cards);
  return forkJoin({ FAMILY: idsOfShared('FAMILY'), CORPORATE: idsOfShared('CORPORATE') }).pipe(
    map((shared) =>
      cards.map((card) => {
        if (!card.isKindUntold) return card;
        const type = (['FAMILY', 'CORPORATE'] as const).find((one) => shared[one].includes(card.card_id));
        return type ? { ...card, card_type: type } : card;
      }),
    ),
  );
};

/** Where balances don't tell their cards, the only one belongs to the only card. */
const withCards = (issuer: CardIssuer, balances: CardBalance[]): Observable<CardBalance[]> => {
  const [balance, ...others] = balances;
  if (!balance || others.length || balance.card_id) return of(balances);
  return payCardApi
    .getCards(issuer)
    .ask()
    .pipe(
      map((cards) => cards.filter((card) => kindOf(card).balance === 'own')),
      map(([card, ...more]) => (card && !more.length ? [{ ...balance, card_id: card.card_id }] : balances)),
      catchError(() => of(balances)),
    );
};

const pathOf = ({ issuer }: { issuer: CardIssuer }) => issuers[issuer].path;

export interface PaymentFilter {
  start_time?: number;
  end_time?: number;
  kind?: PaymentKind;
  status?: PaymentStatus;
}

const paymentsOf = (issuer: CardIssuer, data: Fields, { kind, ...filter }: PaymentFilter) => {
  const { path, payments } = issuers[issuer];
  return readPages(
    `${path}/transactions`,
    { ...data, ...filter, ...(kind && { [payments.type]: payments.kinds[kind] }) },
    toPayment(issuer, payments),
  );
};

/**
 * All that is asked about cards: `useQuery(payCardApi.getCards('VISA'))`, and `usePagedList(payCardApi.getPayments(card))` for
 * what comes page by page. Outside of views, `queries.fetch(…)`, or `ask()` for an answer that nobody keeps. Secrets aren't
 * asked here, since answers are kept: see `secrets`.
 */
export const payCardApi = {
  /** Who may order cards. */
  getPayCardConfig: () => read('card/config', {}, toCardConfig),
  /** Of one issuer, cancelled ones too, the newest first. For one card, or all of them, take `useCards`. */
  getCards: (issuer: CardIssuer): Read<Card[]> => {
    const { key, ask: askList } = readList(`${issuers[issuer].path}/list`, {}, toCard(issuer));
    return { key, ask: () => askList().pipe(switchMap(withKinds)) };
  },
  /** Of cards that aren't shared. */
  getBalances: (issuer: CardIssuer): Read<CardBalance[]> => {
    const { key, ask: askList } = readList(`${issuers[issuer].path}/balance`, {}, toCardBalance);
    return { key, ask: () => askList().pipe(switchMap((balances) => withCards(issuer, balances))) };
  },
  /** Of those that are. */
  getSharedBalances: (share_card_type: 'FAMILY' | 'CORPORATE'): Read<ReturnType<typeof toCardBalance>[]> => ({
    key: ['payCard', 'share_card/balance', share_card_type],
    ask: () => askShared(share_card_type),
  }),

  // Money
  getTransferSources: (issuer: CardIssuer) =>
    readList(`${issuers[issuer].path}/transfer_sources`, {}, toTransferSource, 'source_list'),
  getTransferHistory: ({ issuer, card_id }: { issuer: CardIssuer; card_id?: string }) =>
    readPages(`${issuers[issuer].path}/transfer_history`, { card_id }, toCardTransfer),
  getAutoUpsert: (card: CardKey) =>
    read(`${pathOf(card)}/auto_transfer`, { card_id: card.card_id }, toAutoTransfer),
  getSpendingLimits: ({ card_id }: Pick<Card, 'card_id'>) =>
    read('card/spending_limit', { card_id }, toSpendingLimits),

  // Payments
  getPayments: ({ issuer, card_id }: CardKey, filter: PaymentFilter = {}) =>
    paymentsOf(issuer, { card_id }, filter),
  /** Of all cards of an issuer. */
  getAllPayments: (issuer: CardIssuer, filter: PaymentFilter = {}) => paymentsOf(issuer, {}, filter),
  /** What has come of a payment since, the newest first: it may be refunded in parts. */
  getFollowers: ({ issuer, card_id, id, create_at }: CardPayment): Read<CardPayment[]> => ({
    key: ['payCard', 'followers', issuer, id],
    ask: () => {
      const kinds = [...followers].filter((kind) => issuers[issuer].payments.kinds[kind]);
      const all = kinds.map((kind) => {
        const { ask: askPage } = paymentsOf(
          issuer,
          { card_id },
          { kind, start_time: create_at || undefined },
        );
        return askPage().pipe(
          expand(({ next }) => (next ? askPage(next) : EMPTY)),
          take(maxPages),
          reduce((found: CardPayment[], { rows }) => [...found, ...rows], []),
        );
      });
      return forkJoin(all).pipe(
        map((lists) =>
          [...new Map(lists.flat().map((payment) => [payment.id, payment])).values()]
            .filter(({ related_id }) => related_id === id)
            .toSorted((one, other) => numberOf(other.create_at) - numberOf(one.create_at)),
        ),
      );
    },
  }),
  getPayment: (issuer: CardIssuer, id: string) => {
    const { path, payments } = issuers[issuer];
    return read(`${path}/transaction`, { [payments.id]: id }, toPayment(issuer, payments));
  },

  // Payments that wait for their user
  getOOBVerifyList: (card: CardKey) =>
    readPages(`${pathOf(card)}/verify/list`, { card_id: card.card_id }, toApproval),
  getOOBDetailById: (issuer: CardIssuer, id: string) =>
    read(`${issuers[issuer].path}/verify/detail`, { id }, toApproval),
  getOOBBatchPendingCount: (issuer: CardIssuer) =>
    readList(`${issuers[issuer].path}/verify/batch_pending_count`, {}, toPendingCount),
  queryCardVerifyMethod: (card_id: string) => read('card/verify/query', { card_id }, toVerifyMethod),

  // The card that comes by mail
  getPhysicalCardList: (card_id?: string) =>
    readList('card/physical/list', { card_id }, toDelivery, 'records'),
  getInviteInfo: () => read('card/physical/invite_info', {}, toInviteInfo),

  // What cards earn
  getProfit: (card: CardKey) => read(`${pathOf(card)}/profit`, { card_id: card.card_id }, toCardProfit),
  getDayProfits: (card: CardKey) =>
    readPages(`${pathOf(card)}/profit_history`, { card_id: card.card_id }, toDayProfit),
  /** Of all Mastercard payments, or of one. */
  getRebates: (txn_id?: string) => readPages('master_card/rebates', { txn_id }, toRebate),
  getVipTasks: () => readList('user_task/list', { task_template: 'VIP_APR_TASK' }, toAprTask, 'task_list'),

  // Benefits
  // No list means that there are none.
  getEquityList: () => read('card/equity/list', {}, (reply) => recordsOf(dataOf(reply).list).map(toEquity)),
  getTripOrders: () => readPages('card/trip/orders', {}, toTripOrder),
  getTripOrder: (order_id: string) => read('card/trip/order', { order_id }, toTripOrder),
};
