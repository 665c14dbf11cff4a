import { forkJoin, map, switchMap } from 'rxjs';
import { toNumberOrZero, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import type { Fields } from '@/network/request/requests';
import {
  toAprTask,
  toCardProfit,
  toDayProfit,
  toEquity,
  toInviteInfo,
  toRebate,
  toTripOrder,
} from './benefitTerms';
import { loadFirstPages, read, readList, readPages } from './cardQueries';
import { issuers } from './issuers';
import { withCardIds, withKinds } from './missingFields';
import { correctionKinds } from './paymentRelation';
import { type CardPayment, type PaymentKind, type PaymentStatus, toPayment } from './paymentTerms';
import { requestSharedBalances } from './sharedBalances';
import {
  type Card,
  type CardBalance,
  type CardIssuer,
  toApproval,
  toAutoTransfer,
  toCard,
  toCardBalance,
  toCardConfig,
  toCardTransfer,
  toDelivery,
  toPendingCount,
  toSpendingLimits,
  toTransferSource,
  toVerifyMethod,
} from './terms';

/** Identifies a card in requests. */
export type CardKey = Pick<Card, 'card_id' | 'issuer'>;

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
    return {
      key,
      queryFn: () =>
        requestList().pipe(
          switchMap((balances) => withCardIds(balances, () => payCardApi.getCards(issuer).queryFn())),
        ),
    };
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
