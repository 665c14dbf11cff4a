import { catchError, map, type Observable, of } from 'rxjs';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { PlainMessageId } from '@/base/texts/translate';
import { CancelledSince, type Found } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Fields } from '@/network/request/ask';
import { issuers } from './issuers';
import { kinds } from './kinds';
import { payCardApi, type CardKey } from './requests';
import {
  type Approval,
  type AutoTransfer,
  type Card,
  type CardIssuer,
  type CardPayment,
  type CardTransfer,
  type CardType,
  type Delivery,
  type Equity,
  toApproval,
  toAutoTransfer,
  toCard,
  toCardTransfer,
  toDelivery,
  toEquity,
  type VerifyMethod,
} from './terms';

/** What an applicant says, under the service's names; `kinds` tells which of it a kind of card takes. */
export interface Applicant {
  cardholder_first_name: string;
  cardholder_surname: string;
  /** "+4915112345678" */
  contact_number: string;
  email: string;
  /** "1990/01/31" */
  birth_date?: string;
  /** A country's code. */
  region?: string;
  city?: string;
  street?: string;
  house_number?: string;
  post_code?: string;
  share_user_id?: string;
  share_card_tips?: string;
  /** The key of an uploaded picture. */
  identify_uri?: string;
}

type DeliveryAddress = Pick<
  Delivery,
  'region' | 'city' | 'street' | 'house_number' | 'post_code' | 'cardholder_name' | 'contact_number'
>;

/** What the user has chosen, by what it does. Each is what was shown, and goes out as it is. */
export interface CardChoices {
  order: { card_type: CardType; applicant: Applicant };
  /** The wanted state, never "the other one". */
  setStatus: { card: CardKey; status: 'ACTIVE' | 'FROZEN' };
  setLimits: { card: CardKey; TRANSACTION: number; DAY: number; MONTH: number };
  moveIn: { card: CardKey; coin: string; amount: string; product_id: string };
  /** To the owner's spot account, always. */
  moveOut: { card: CardKey; coin: string; amount: string };
  setAutoTransfer: { card: CardKey; setting: AutoTransfer };
  decide: { issuer: CardIssuer; id: string; status: 'PASS' | 'REJECT' };
  /** `isFirst`: the card has no method yet, and nothing need be proved. */
  setVerifyMethod: { card: CardKey; method: VerifyMethod; isFirst: boolean };
  setAddress: { card: CardKey; address: DeliveryAddress };
  changeDelivery: { card: CardKey; action: 'SUBMIT' | 'RECEIVE' };
  redeem: { equity_id: string };
  /** Replaces all that was there: the files that stay go along. */
  setVoucher: {
    payment: Pick<CardPayment, 'id' | 'issuer'>;
    remark: string;
    files: { file_key: string; file_name: string }[];
  };
}
export interface CardReplies {
  order: Card;
  setStatus: Card;
  setLimits: true;
  moveIn: CardTransfer;
  moveOut: CardTransfer;
  setAutoTransfer: AutoTransfer;
  /** Tells which decision holds: it can be an earlier one, or TIMEOUT. */
  decide: Approval;
  setVerifyMethod: true;
  setAddress: Delivery;
  changeDelivery: Delivery;
  redeem: Equity;
  setVoucher: true;
}
export type CardChangeName = keyof CardChoices;

interface CardChange<Choice, Reply> {
  /** What takes one change at a time. */
  lockKey: (choice: Choice) => string;
  path: (choice: Choice) => string;
  /** All that is sent, but for `txn_id` and the request's own id: the proof is about the very same. */
  body: (choice: Choice) => Fields;
  /** By what a second try is known, where something in it is made anew each time. */
  dedupeBy?: (choice: Choice) => unknown;
  /** What the user proves; nothing where the service asks for no proof. */
  usage?: (choice: Choice) => VerifyCodeAction | undefined;
  /** The service knows the request by `client_order_id`. */
  hasOwnId?: true;
  /** Nothing that comes later can replace it. */
  isFinal?: true;
  read: (reply: Data, choice: Choice) => Reply;
  /** What came of a request whose answer was lost; nothing where it never arrived. */
  find: (choice: Choice, sent: SentRequest) => Observable<Found<Reply>>;
  /** What the user reads where the service has taken the request, and its record says that nothing came of it. */
  failure?: (reply: Reply) => PlainMessageId | undefined;
  done: PlainMessageId;
}

const issuerOf = ({ card_type }: { card_type: CardType }) => kinds[card_type].issuer;

const thingOf = ({ card }: { card: CardKey }) => `card/${card.card_id}`;
const done = () => true as const;
const pathFor = ({ card }: { card: CardKey }) => issuers[card.issuer].path;

const isSameAmount = (one: string | number, other: string | number) => new SafeDecimal(one).equals(other);
const isSameSetting = (one: AutoTransfer, other: AutoTransfer) =>
  one.enabled === other.enabled &&
  isSameAmount(one.trigger_amount, other.trigger_amount) &&
  isSameAmount(one.transfer_amount, other.transfer_amount) &&
  one.transfer_source_list.map(({ product_id }) => product_id).join() ===
    other.transfer_source_list.map(({ product_id }) => product_id).join();

/** The money of the user's own account, among what a card takes it from. */
const spotAccount = '0';

interface Moved {
  card: CardKey;
  coin: string;
  amount: string;
  product_id?: string;
}
const failureOf = ({ status }: CardTransfer) => (status === 'FAIL' ? 'card_move_failed' : undefined);
/** The transfer that a request has made. What leaves a product early arrives without its fee. */
const findTransfer =
  (direction: CardTransfer['direction']) =>
  (
    { card, coin, amount, product_id = spotAccount }: Moved,
    sent: SentRequest,
  ): Observable<Found<CardTransfer>> =>
    payCardApi
      .getTransferHistory(card)
      .ask()
      .pipe(
        map(({ rows }) => {
          const found = findCreatedRecord(
            rows,
            sent,
            { id: 'id', ownId: 'client_order_id', time: 'create_at' },
            {
              direction,
              coin,
              is_auto: false,
              ...(product_id === spotAccount ? { amount } : { product_id }),
            },
          );
          return found && failureOf(found) ? new CancelledSince(found) : found;
        }),
      );

const findDelivery = (card_id: string, isDone: (delivery: Delivery) => boolean) =>
  payCardApi
    .getPhysicalCardList(card_id)
    .ask()
    .pipe(
      map((deliveries) => deliveries.find((delivery) => delivery.card_id === card_id && isDone(delivery))),
    );

/** All that users change about their cards. */
export const cardChanges: { [Name in CardChangeName]: CardChange<CardChoices[Name], CardReplies[Name]> } = {
  order: {
    lockKey: () => 'card/new',
    path: (choice) => `${issuers[issuerOf(choice)].path}/create`,
    body: ({ card_type, applicant }) => ({
      ...(issuerOf({ card_type }) === 'VISA' && { card_type }),
      ...applicant,
    }),
    // The same picture gets another key with each upload, and must not order a second card.
    dedupeBy: ({ applicant, ...choice }) => ({ ...choice, ...applicant, identify_uri: undefined }),
    usage: ({ card_type }) => (card_type === 'FAMILY' ? 'issue_visa_ff_card' : undefined),
    hasOwnId: true,
    read: (reply, choice) => toCard(issuerOf(choice))(reply),
    find: ({ card_type }, sent) =>
      payCardApi
        .getCards(issuerOf({ card_type }))
        .ask()
        .pipe(
          map((cards) =>
            findCreatedRecord(
              cards,
              sent,
              { id: 'card_id', ownId: 'client_order_id', time: 'create_at' },
              { card_type },
            ),
          ),
        ),
    done: 'card_done_order',
  },
  setStatus: {
    // A stolen card can be stopped while money is still on its way to it.
    lockKey: ({ card }) => `${thingOf({ card })}/status`,
    path: (choice) => `${pathFor(choice)}/status`,
    body: ({ card, status }) => ({ card_id: card.card_id, status }),
    usage: () => 'update_pay_card_status',
    read: (reply, { card }) => toCard(card.issuer)(reply),
    find: ({ card, status }) =>
      payCardApi
        .getCards(card.issuer)
        .ask()
        .pipe(
          map((cards) => cards.find((now) => now.card_id === card.card_id && now.status === status)),
          // To say it once more does no harm, and a stolen card waits for nothing.
          catchError(() => of(undefined)),
        ),
    done: 'card_done_status',
  },
  setLimits: {
    lockKey: thingOf,
    path: () => 'card/spending_limit',
    body: ({ card, TRANSACTION, DAY, MONTH }) => ({ card_id: card.card_id, TRANSACTION, DAY, MONTH }),
    read: done,
    find: ({ card, ...limits }) =>
      payCardApi
        .getSpendingLimits(card)
        .ask()
        .pipe(
          map((now) =>
            (['TRANSACTION', 'DAY', 'MONTH'] as const).every(
              (name) => now[name].amount_limit === limits[name],
            )
              ? true
              : undefined,
          ),
        ),
    done: 'pay_card_visa_quote_update_success',
  },
  moveIn: {
    lockKey: thingOf,
    path: (choice) => `${pathFor(choice)}/transfer`,
    body: ({ card, coin, amount, product_id }) => ({
      direction: 'IN',
      card_id: card.card_id,
      coin,
      amount,
      product_id,
    }),
    usage: ({ card }) => issuers[card.issuer].proofs.transferIn,
    hasOwnId: true,
    // What it doesn't tell is as it was sent.
    read: (reply, { coin, amount }) => toCardTransfer({ coin, amount, ...reply }),
    find: findTransfer('IN'),
    failure: failureOf,
    done: 'card_done_transfer',
  },
  moveOut: {
    lockKey: thingOf,
    path: (choice) => `${pathFor(choice)}/transfer`,
    body: ({ card, coin, amount }) => ({ direction: 'OUT', card_id: card.card_id, coin, amount }),
    hasOwnId: true,
    // What it doesn't tell is as it was sent.
    read: (reply, { coin, amount }) => toCardTransfer({ coin, amount, ...reply }),
    find: findTransfer('OUT'),
    failure: failureOf,
    done: 'card_done_transfer',
  },
  setAutoTransfer: {
    lockKey: thingOf,
    path: (choice) => `${pathFor(choice)}/auto_transfer`,
    body: ({ card, setting }) => ({ card_id: card.card_id, ...setting }),
    usage: ({ card }) => issuers[card.issuer].proofs.autoTransfer,
    read: toAutoTransfer,
    find: ({ card, setting }) =>
      payCardApi
        .getAutoUpsert(card)
        .ask()
        .pipe(map((now) => (isSameSetting(now, setting) ? now : undefined))),
    done: 'word_saved',
  },
  decide: {
    lockKey: ({ id }) => `card/approval/${id}`,
    path: ({ issuer }) => `${issuers[issuer].path}/verify/commit`,
    body: ({ id, status }) => ({ id, status }),
    isFinal: true,
    // An answer that names no other decision has taken this one.
    read: (reply, { status }) => toApproval({ status, ...reply }),
    find: ({ issuer, id }) =>
      payCardApi
        .getOOBDetailById(issuer, id)
        .ask()
        .pipe(map((now) => (now.status === 'PENDING' ? undefined : now))),
    done: 'card_done_decision',
  },
  setVerifyMethod: {
    lockKey: thingOf,
    path: ({ isFirst }) => (isFirst ? 'card/verify/method_no2fa' : 'card/verify/method'),
    body: ({ card, method }) => ({ card_id: card.card_id, method }),
    usage: ({ isFirst }) => (isFirst ? undefined : 'visa_card_change_2fa_type'),
    read: done,
    find: ({ card, method }) =>
      payCardApi
        .queryCardVerifyMethod(card.card_id)
        .ask()
        .pipe(map((now) => (now.method === method ? true : undefined))),
    done: 'word_saved',
  },
  setAddress: {
    lockKey: thingOf,
    path: () => 'card/physical/logistic_upsert',
    body: ({ card, address }) => ({ card_id: card.card_id, ...address }),
    read: toDelivery,
    find: ({ card, address }) =>
      findDelivery(card.card_id, (now) =>
        Object.entries(address).every(([name, value]) => now[name as keyof typeof address] === value),
      ),
    done: 'card_done_address',
  },
  changeDelivery: {
    lockKey: thingOf,
    path: () => 'card/physical/change_state',
    body: ({ card, action }) => ({ card_id: card.card_id, action }),
    isFinal: true,
    read: toDelivery,
    find: ({ card, action }) =>
      findDelivery(card.card_id, ({ logistics_status }) =>
        action === 'RECEIVE' ? logistics_status === 'RECEIVED' : logistics_status !== 'INIT',
      ),
    done: 'card_done_delivery',
  },
  redeem: {
    lockKey: ({ equity_id }) => `card/benefit/${equity_id}`,
    path: () => 'card/equity/redeem',
    body: ({ equity_id }) => ({ equity_id }),
    hasOwnId: true,
    read: toEquity,
    // It can be redeemed only by who hasn't yet.
    find: ({ equity_id }) =>
      payCardApi
        .getEquityList()
        .ask()
        .pipe(
          map((equities) =>
            equities.find((now) => now.equity_id === equity_id && now.cur_exchange_times > 0),
          ),
        ),
    done: 'card_done_redeem',
  },
  setVoucher: {
    lockKey: ({ payment }) => `card/payment/${payment.id}`,
    path: () => 'v1/transaction/reim_voucher/save',
    body: ({ payment, remark, files }) => ({
      tx_id: payment.id,
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: remark,
      reimb_voucher_file: files,
    }),
    read: done,
    find: ({ payment, remark, files }) =>
      payCardApi
        .getPayment(payment.issuer, payment.id)
        .ask()
        .pipe(
          map((now) =>
            now.reimb_voucher_remark === remark &&
            now.reimb_voucher_file.map(({ file_key }) => file_key).join() ===
              files.map(({ file_key }) => file_key).join()
              ? true
              : undefined,
          ),
        ),
    done: 'card_done_voucher',
  },
};
