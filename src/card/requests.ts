import { catchError, EMPTY, expand, forkJoin, map, type Observable, of, reduce, switchMap, take } from 'rxjs';
import type { PagedListQuery } from '@/component/list/usePagedList';
import {
  type Data,
  requireList,
  toNumberOrZero,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { type CallableQuery, createQueryFactory } from '@/network/query/createQueryFactory';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import {
  toAprTask,
  toCardProfit,
  toDayProfit,
  toEquity,
  toInviteInfo,
  toRebate,
  toTripOrder,
} from './benefitTerms';
import { issuers } from './issuers';
import { kindOf } from './kinds';
import { correctionKinds } from './paymentRelation';
import {
  type Card,
  type CardBalance,
  type CardIssuer,
  type CardPayment,
  type PaymentKind,
  type PaymentStatus,
  toApproval,
  toAutoTransfer,
  toCard,
  toCardBalance,
  toCardConfig,
  toCardTransfer,
  toDelivery,
  toPayment,
  toPendingCount,
  toSpendingLimits,
  toTransferSource,
  toVerifyMethod,
} from './terms';

const pageSize = 20;
/** Maximum number of pages searched for refunds of a payment. */
const maxPages = 5;

/** Identifies a card in requests. */
export type CardKey = Pick<Card, 'card_id' | 'issuer'>;

const sendRequest = (path: string, data: Fields) =>
  sendQuery(`${hosts().straitsXHost}/${path}`, omitEmptyFields(data));

const read = createQueryFactory('payCard', sendRequest);

/** `name`: field of the response that contains the list. */
const readList = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
  name = 'list',
): CallableQuery<Item[]> => read(path, data, (response) => requireList(response, name).map(convert));

const readPages = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
): PagedListQuery<Item> => ({
  key: ['payCardPages', path, data],
  queryFn: (page_cursor) =>
    sendRequest(path, { limit: pageSize, ...data, page_cursor }).pipe(
      map((response) => {
        const rows = requireList(response, 'records').map(convert);
        return { rows, next: rows.length ? toPageCursor(toRecordOrEmpty(response).page_cursor) : undefined };
      }),
    ),
});

/** Loads the first pages of a list, and joins their rows. */
const loadFirstPages = <Item>({ queryFn: requestPage }: PagedListQuery<Item>): Observable<Item[]> =>
  requestPage().pipe(
    expand(({ next }) => (next ? requestPage(next) : EMPTY)),
    take(maxPages),
    reduce((loadedRows: Item[], { rows }) => [...loadedRows, ...rows], []),
  );

/** Converts a shared balance. The server omits `balance` for cards without money. */
export const toSharedBalance = ({ card_id, balance }: Data) => {
  const free = balance ?? '0';
  return toCardBalance({ card_id, coin: 'USDT', free, assets: free, frozen: '0', points: 0 });
};

const requestSharedBalances = (share_card_type: 'FAMILY' | 'CORPORATE') =>
  sendRequest('share_card/balance', { share_card_type }).pipe(
    map((response) => requireList(response).map(toSharedBalance)),
  );

const sharedCardIds = (type: 'FAMILY' | 'CORPORATE') =>
  requestSharedBalances(type).pipe(
    map((balances) => balances.map(({ card_id }) => card_id)),
    catchError(() => of<string[]>([])),
  );

/** Adds missing kinds: cards in the lists of shared balances are shared ones. */
const withKinds = (cards: Card[]): Observable<Card[]> => {
  if (!cards.some(({ isTypeMissing }) => isTypeMissing)) return of(cards);
  return forkJoin({ FAMILY: sharedCardIds('FAMILY'), CORPORATE: sharedCardIds('CORPORATE') }).pipe(
    map((shared) =>
      cards.map((card) => {
        if (!card.isTypeMissing) return card;
        const type = (['FAMILY', 'CORPORATE'] as const).find((one) => shared[one].includes(card.card_id));
        return type ? { ...card, card_type: type } : card;
      }),
    ),
  );
};

/** Adds a missing card id if there is only one balance and one card. */
const withCardIds = (issuer: CardIssuer, balances: CardBalance[]): Observable<CardBalance[]> => {
  const [balance, ...otherBalances] = balances;
  if (!balance || otherBalances.length || balance.card_id) return of(balances);
  return payCardApi
    .getCards(issuer)
    .queryFn()
    .pipe(
      map((cards) => cards.filter((card) => kindOf(card).balance === 'own')),
      map(([card, ...otherCards]) =>
        card && !otherCards.length ? [{ ...balance, card_id: card.card_id }] : balances,
      ),
      catchError(() => of(balances)),
    );
};

const pathOf = ({ issuer }: { issuer: CardIssuer }) => issuers[issuer].path;

/** Times are in milliseconds. */
export interface PaymentFilter {
  start_time?: number;
  end_time?: number;
  kind?: PaymentKind;
  status?: PaymentStatus;
}

const paymentsOf = (issuer: CardIssuer, data: Fields, { kind, ...filter }: PaymentFilter) => {
  // `payments`: the issuer's names of fields and kinds.
  const { path, payments } = issuers[issuer];
  return readPages(
    `${path}/transactions`,
    { ...data, ...filter, ...(kind && { [payments.type]: payments.kinds[kind] }) },
    toPayment(issuer, payments),
  );
};

/**
 * Queries about cards: `useQuery(payCardApi.getCards('VISA'))`, or `usePagedList(payCardApi.getPayments(card))` for lists in
 * pages. Outside of views, use `queries.fetch(…)`, or `queryFn()` for an uncached response. Secrets must not be cached, so they
 * are requested in `secrets`.
 */
export const payCardApi = {
  /** Rules for who can order cards. */
  getPayCardConfig: () => read('card/config', {}, toCardConfig),
  /** All cards of one issuer, including cancelled ones, the newest first. Views use `useCards`, which covers both issuers. */
  getCards: (issuer: CardIssuer): CallableQuery<Card[]> => {
    const { key, queryFn: requestList } = readList(`${issuers[issuer].path}/list`, {}, toCard(issuer));
    return { key, queryFn: () => requestList().pipe(switchMap(withKinds)) };
  },
  /** Balances of cards that aren't shared; for the others see `getSharedBalances`. */
  getBalances: (issuer: CardIssuer): CallableQuery<CardBalance[]> => {
    const { key, queryFn: requestList } = readList(`${issuers[issuer].path}/balance`, {}, toCardBalance);
    return { key, queryFn: () => requestList().pipe(switchMap((balances) => withCardIds(issuer, balances))) };
  },
  getSharedBalances: (
    share_card_type: 'FAMILY' | 'CORPORATE',
  ): CallableQuery<ReturnType<typeof toCardBalance>[]> => ({
    key: ['payCard', 'share_card/balance', share_card_type],
    queryFn: () => requestSharedBalances(share_card_type),
  }),

  // Money
  getTransferSources: (issuer: CardIssuer) =>
    readList(`${issuers[issuer].path}/transfer_sources`, {}, toTransferSource, 'source_list'),
  getTransferHistory: ({ issuer, card_id }: { issuer: CardIssuer; card_id?: string }) =>
    readPages(`${issuers[issuer].path}/transfer_history`, { card_id }, toCardTransfer),
  /** Settings of automatic transfers to the card. */
  getAutoUpsert: (card: CardKey) =>
    read(`${pathOf(card)}/auto_transfer`, { card_id: card.card_id }, toAutoTransfer),
  /** For cards of both issuers, although the path is that of Visa cards. */
  getSpendingLimits: ({ card_id }: Pick<Card, 'card_id'>) =>
    read('card/spending_limit', { card_id }, toSpendingLimits),

  // Payments
  getPayments: ({ issuer, card_id }: CardKey, filter: PaymentFilter = {}) =>
    paymentsOf(issuer, { card_id }, filter),
  /** Payments with all cards of an issuer. */
  getAllPayments: (issuer: CardIssuer, filter: PaymentFilter = {}) => paymentsOf(issuer, {}, filter),
  /** Refunds and corrections of a payment, the newest first. There can be several. */
  getCorrections: ({ issuer, card_id, id, create_at }: CardPayment): CallableQuery<CardPayment[]> => ({
    key: ['payCard', 'followers', issuer, id],
    queryFn: () => {
      const kinds = [...correctionKinds].filter((kind) => issuers[issuer].payments.kinds[kind]);
      const start_time = create_at || undefined;
      // A filter contains only one kind, so there is a search for each.
      const searches = kinds.map((kind) =>
        loadFirstPages(paymentsOf(issuer, { card_id }, { kind, start_time })),
      );
      return forkJoin(searches).pipe(
        map((lists) => {
          const paymentsById = new Map(lists.flat().map((payment) => [payment.id, payment]));
          return [...paymentsById.values()]
            .filter(({ related_id }) => related_id === id)
            .toSorted((one, other) => toNumberOrZero(other.create_at) - toNumberOrZero(one.create_at));
        }),
      );
    },
  }),
  getPayment: (issuer: CardIssuer, id: string) => {
    const { path, payments } = issuers[issuer];
    return read(`${path}/transaction`, { [payments.id]: id }, toPayment(issuer, payments));
  },

  // Payments that need the user's approval in the app. The servers call this "OOB" (out of band).
  getOOBVerifyList: (card: CardKey) =>
    readPages(`${pathOf(card)}/verify/list`, { card_id: card.card_id }, toApproval),
  getOOBDetailById: (issuer: CardIssuer, id: string) =>
    read(`${issuers[issuer].path}/verify/detail`, { id }, toApproval),
  /** Number of pending approvals of each card. */
  getOOBBatchPendingCount: (issuer: CardIssuer) =>
    readList(`${issuers[issuer].path}/verify/batch_pending_count`, {}, toPendingCount),
  /** Whether the user approves payments in the app, or by a code in a text message. Only Visa cards offer this choice. */
  queryCardVerifyMethod: (card_id: string) => read('card/verify/query', { card_id }, toVerifyMethod),

  // Physical cards
  /** Deliveries of physical cards. Cards without a physical one can be listed, too: their status is INIT. */
  getPhysicalCardList: (card_id?: string) =>
    readList('card/physical/list', { card_id }, toDelivery, 'records'),
  /** Friends whom the user has invited to order a physical card. */
  getInviteInfo: () => read('card/physical/invite_info', {}, toInviteInfo),

  // Earnings of cards
  getProfit: (card: CardKey) => read(`${pathOf(card)}/profit`, { card_id: card.card_id }, toCardProfit),
  getDayProfits: (card: CardKey) =>
    readPages(`${pathOf(card)}/profit_history`, { card_id: card.card_id }, toDayProfit),
  /** Rebates of all Mastercard payments, or of a single one. */
  getRebates: (txn_id?: string) => readPages('master_card/rebates', { txn_id }, toRebate),
  /** Tasks that raise the interest rate of a VIP card. */
  getVipTasks: () => readList('user_task/list', { task_template: 'VIP_APR_TASK' }, toAprTask, 'task_list'),

  // Benefits
  /** Benefits that the user can buy with credits. A missing list means that there are none. */
  getEquityList: () =>
    read('card/equity/list', {}, (response) => toRecordList(toRecordOrEmpty(response).list).map(toEquity)),
  getTripOrders: () => readPages('card/trip/orders', {}, toTripOrder),
  getTripOrder: (order_id: string) => read('card/trip/order', { order_id }, toTripOrder),
};
