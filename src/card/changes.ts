import { catchError, defer, map, type Observable, of } from 'rxjs';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { PlainMessageId } from '@/base/texts/translate';
import { CancelledSince, type SearchResult } from '@/change/change';
import { expectUnchanged, noPrecondition, type Precondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import type { Fields } from '@/network/request/requests';
import { toEquity } from './benefitTerms';
import {
  addressKeys,
  type CardChangeName,
  type CardChoices,
  type CardReplies,
  type DeliveryAddress,
  type Limits,
  type Voucher,
} from './cardChoices';
import { issuers } from './issuers';
import { kinds } from './kinds';
import { checkAutoTransfer, withDefaults } from './money/autoTransfer';
import type { CardPayment } from './paymentTerms';
import { payCardApi, type CardKey } from './requests';
import {
  type AutoTransfer,
  type CardTransfer,
  type CardType,
  type Delivery,
  type SpendingLimits,
  spotSourceId,
  toApproval,
  toAutoTransfer,
  toCard,
  toCardTransfer,
  toDelivery,
} from './terms';

// Descriptions of all changes that a user can make to a payment card, such as freezing it or setting its limits. `changeCard` reads
// them: it asks for a verification if the change needs one, sends the request, and looks for the result after a lost response.

interface CardChange<Choice, Result> {
  /** Only one change per key runs at a time. */
  lockKey: (choice: Choice) => string;
  /** Some paths start with the card's issuer: see `pathFor`. The others are the same for all cards. */
  path: (choice: Choice) => string;
  /** All that is sent, except the ids of the request and its verification (`txn_id`). The user verifies exactly this data. */
  body: (choice: Choice) => Fields;
  /** Values that must not change between the user's confirmation and the request. `noPrecondition` states why there are none. */
  precondition: (choice: Choice) => Precondition;
  /** Whether the choice can be sent. */
  isValid?: (choice: Choice) => boolean;
  /** Identifies a retry. Needed only if the choice contains values that differ at each attempt. */
  dedupeBy?: (choice: Choice) => unknown;
  /** Action for the verification. Undefined if the service requires none. */
  verificationAction?: (choice: Choice) => VerifyCodeAction | undefined;
  /** Without a verification, only the phone's lock protects the change from somebody who has borrowed the phone. */
  needsScreenLock?: (choice: Choice) => boolean;
  /** The service stores the request's id as `client_order_id`. */
  storesRequestId?: true;
  /** No later change can replace the result. */
  isFinal?: true;
  read: (response: Data, choice: Choice) => Result;
  /**
   * Looks for the result after a lost response. Emits undefined if the request never arrived, or `CancelledSince` if its result was
   * undone, so that another attempt is a new request.
   */
  find: (choice: Choice, sent: SentRequest) => Observable<SearchResult<Result>>;
  /** Error text if the service accepted the request but the record shows that it failed. */
  failure?: (response: Result) => PlainMessageId | undefined;
  /** Success message. */
  successText: PlainMessageId;
}

const issuerOf = ({ card_type }: { card_type: CardType }) => kinds[card_type].issuer;

const cardLockKey = ({ card }: { card: CardKey }) => `card/${card.card_id}`;
/** Result of changes whose response has no data. */
const done = () => true as const;
const pathFor = ({ card }: { card: CardKey }) => issuers[card.issuer].path;

const areAmountsEqual = (first: string | number, second: string | number) =>
  new SafeDecimal(first).equals(second);
const areSettingsEqual = (first: AutoTransfer, second: AutoTransfer) =>
  first.enabled === second.enabled &&
  areAmountsEqual(first.trigger_amount, second.trigger_amount) &&
  areAmountsEqual(first.transfer_amount, second.transfer_amount) &&
  first.transfer_source_list.map(({ product_id }) => product_id).join() ===
    second.transfer_source_list.map(({ product_id }) => product_id).join();

interface TransferRequest {
  card: CardKey;
  coin: string;
  amount: string;
  product_id?: string;
}
const failureOf = ({ status }: CardTransfer) => (status === 'FAIL' ? 'card_move_failed' : undefined);
/** Finds the transfer created by a request. From earn products, the amount can be lower than requested, as a fee is deducted. */
const findTransfer =
  (direction: CardTransfer['direction']) =>
  (
    { card, coin, amount, product_id = spotSourceId }: TransferRequest,
    sent: SentRequest,
  ): Observable<SearchResult<CardTransfer>> =>
    payCardApi
      .getTransferHistory(card)
      .queryFn()
      .pipe(
        map(({ rows }) => {
          const found = findCreatedRecord(
            rows,
            sent,
            { id: 'id', requestId: 'client_order_id', time: 'create_at' },
            {
              direction,
              coin,
              is_auto: false,
              ...(product_id === spotSourceId ? { amount } : { product_id }),
            },
          );
          // A failed transfer never reaches its account, so another attempt is a new request.
          return found && failureOf(found) ? new CancelledSince(found) : found;
        }),
      );

const findDelivery = (card_id: string, matches: (delivery: Delivery) => boolean) =>
  payCardApi
    .getPhysicalCardList(card_id)
    .queryFn()
    .pipe(
      map((deliveries) => deliveries.find((delivery) => delivery.card_id === card_id && matches(delivery))),
    );

/**
 * Whether a card was ordered to this address. `INIT`: the card hasn't been ordered yet. Fields that the service omits match any
 * address.
 */
const isSentTo = (address: DeliveryAddress, { logistics_status, ...delivery }: Delivery) =>
  logistics_status !== 'INIT' && addressKeys.every((key) => !delivery[key] || delivery[key] === address[key]);

/** Also updates the record that open forms display, unlike `queryFn()`, whose response isn't cached. */
const loadLatest = <Value>(query: ServerQuery<Value>) =>
  defer(() => queries.fetch({ ...query, staleTime: 0 }));

export const limitsOf = ({ TRANSACTION, DAY, MONTH }: SpendingLimits): Limits => ({
  TRANSACTION: TRANSACTION.amount_limit,
  DAY: DAY.amount_limit,
  MONTH: MONTH.amount_limit,
});

export const voucherOf = ({
  reimb_voucher_remark,
  reimb_voucher_file,
}: Pick<CardPayment, 'reimb_voucher_remark' | 'reimb_voucher_file'>): Voucher => ({
  remark: reimb_voucher_remark.trim(),
  files: reimb_voucher_file.map(({ file_key, file_name }) => ({ file_key, file_name })),
});

const expectDeliveryUnchanged = ({ card: { card_id }, displayed }: { card: CardKey; displayed: Delivery }) =>
  expectUnchanged({
    displayed,
    load: () =>
      loadLatest(payCardApi.getPhysicalCardList(card_id)).pipe(
        map((deliveries) => {
          const latest = deliveries.find((delivery) => delivery.card_id === card_id);
          // The service's record may contain only the address.
          return {
            ...(latest ?? displayed),
            cardholder_name: latest?.cardholder_name || displayed.cardholder_name,
            contact_number: latest?.contact_number || displayed.contact_number,
          };
        }),
      ),
  });

export const cardChanges: { [Name in CardChangeName]: CardChange<CardChoices[Name], CardReplies[Name]> } = {
  order: {
    lockKey: () => 'card/new',
    path: (choice) => `${issuers[issuerOf(choice)].path}/create`,
    body: ({ card_type, applicant }) => ({
      // There is only one type of Mastercard.
      ...(issuerOf({ card_type }) === 'VISA' && { card_type }),
      ...applicant,
    }),
    precondition: () => noPrecondition('orders a card'),
    // Each upload of the same picture gets another key, which must not lead to a second card.
    dedupeBy: ({ applicant, ...choice }) => ({ ...choice, ...applicant, identify_uri: undefined }),
    verificationAction: ({ card_type }) => (card_type === 'FAMILY' ? 'issue_visa_ff_card' : undefined),
    needsScreenLock: ({ card_type }) => card_type === 'CORPORATE',
    storesRequestId: true,
    read: (response, choice) => toCard(issuerOf(choice))(response),
    find: ({ card_type }, sent) =>
      payCardApi
        .getCards(issuerOf({ card_type }))
        .queryFn()
        .pipe(
          map((cards) => {
            const found = findCreatedRecord(
              cards,
              sent,
              { id: 'card_id', requestId: 'client_order_id', time: 'create_at' },
              { card_type },
            );
            // Ordering again after a cancellation is a new request.
            return found?.status === 'CANCELLED' ? new CancelledSince(found) : found;
          }),
        ),
    successText: 'card_done_order',
  },
  setStatus: {
    // Its own lock key, so that a stolen card can be frozen during a transfer.
    lockKey: ({ card }) => `${cardLockKey({ card })}/status`,
    path: (choice) => `${pathFor(choice)}/status`,
    body: ({ card, status }) => ({ card_id: card.card_id, status }),
    precondition: () => noPrecondition('sets a switch to the state that the user chose'),
    verificationAction: () => 'update_pay_card_status',
    read: (response, { card }) => toCard(card.issuer)(response),
    find: ({ card, status }) =>
      payCardApi
        .getCards(card.issuer)
        .queryFn()
        .pipe(
          map((cards) =>
            cards.find((current) => current.card_id === card.card_id && current.status === status),
          ),
          // Repeating the request does no harm, so a stolen card is frozen even if the card can't be loaded.
          catchError(() => of(undefined)),
        ),
    successText: 'card_done_status',
  },
  setLimits: {
    lockKey: cardLockKey,
    path: () => 'card/spending_limit',
    body: ({ card, TRANSACTION, DAY, MONTH }) => ({ card_id: card.card_id, TRANSACTION, DAY, MONTH }),
    precondition: ({ card, displayed }) =>
      expectUnchanged({
        displayed,
        load: () => loadLatest(payCardApi.getSpendingLimits(card)).pipe(map(limitsOf)),
      }),
    // Never sends 0, which removes a limit.
    isValid: ({ TRANSACTION, DAY, MONTH }) => TRANSACTION > 0 && DAY > 0 && MONTH > 0,
    read: done,
    find: ({ card, ...limits }) =>
      payCardApi
        .getSpendingLimits(card)
        .queryFn()
        .pipe(
          map((current) =>
            (['TRANSACTION', 'DAY', 'MONTH'] as const).every(
              (name) => current[name].amount_limit === limits[name],
            )
              ? true
              : undefined,
          ),
        ),
    successText: 'pay_card_visa_quote_update_success',
  },
  /** Moves money to the card, from the spot account or an earn product. */
  moveIn: {
    lockKey: cardLockKey,
    path: (choice) => `${pathFor(choice)}/transfer`,
    body: ({ card, coin, amount, product_id }) => ({
      direction: 'IN',
      card_id: card.card_id,
      coin,
      amount,
      product_id,
    }),
    precondition: () => noPrecondition('moves the typed amount'),
    verificationAction: ({ card }) => issuers[card.issuer].verificationActions.transferIn,
    storesRequestId: true,
    // The response may omit values that are the same as in the request.
    read: (response, { coin, amount }) => toCardTransfer({ coin, amount, ...response }),
    find: findTransfer('IN'),
    failure: failureOf,
    successText: 'card_done_transfer',
  },
  /** Moves money from the card to the spot account. */
  moveOut: {
    lockKey: cardLockKey,
    path: (choice) => `${pathFor(choice)}/transfer`,
    body: ({ card, coin, amount }) => ({ direction: 'OUT', card_id: card.card_id, coin, amount }),
    precondition: () => noPrecondition('moves the typed amount'),
    storesRequestId: true,
    // The response may omit values that are the same as in the request.
    read: (response, { coin, amount }) => toCardTransfer({ coin, amount, ...response }),
    find: findTransfer('OUT'),
    failure: failureOf,
    successText: 'card_done_transfer',
  },
  /** Sets how the card is topped up by itself when its balance is low. */
  setAutoTransfer: {
    lockKey: cardLockKey,
    path: (choice) => `${pathFor(choice)}/auto_transfer`,
    body: ({ card, coin, enabled, trigger_amount, transfer_amount, transfer_source_list }) => ({
      card_id: card.card_id,
      coin,
      enabled,
      trigger_amount,
      transfer_amount,
      transfer_source_list,
    }),
    precondition: ({ card, displayed }) =>
      expectUnchanged({
        displayed,
        load: () => loadLatest(payCardApi.getAutoUpsert(card)).pipe(map(withDefaults)),
      }),
    isValid: (setting) => !setting.enabled || Object.keys(checkAutoTransfer(setting)).length === 0,
    verificationAction: ({ card }) => issuers[card.issuer].verificationActions.autoTransfer,
    read: toAutoTransfer,
    find: ({ card, ...setting }) =>
      payCardApi
        .getAutoUpsert(card)
        .queryFn()
        .pipe(map((current) => (areSettingsEqual(current, setting) ? current : undefined))),
    successText: 'word_saved',
  },
  /** Approves or rejects a payment. */
  decide: {
    lockKey: ({ id }) => `card/approval/${id}`,
    path: ({ issuer }) => `${issuers[issuer].path}/verify/commit`,
    body: ({ id, status }) => ({ id, status }),
    precondition: () => noPrecondition('the first decision holds, and the server returns it'),
    needsScreenLock: ({ status }) => status === 'PASS',
    isFinal: true,
    // Without a status, the response confirms this decision.
    read: (response, { status }) => toApproval({ status, ...response }),
    find: ({ issuer, id }) =>
      payCardApi
        .getOOBDetailById(issuer, id)
        .queryFn()
        .pipe(map((current) => (current.status === 'PENDING' ? undefined : current))),
    successText: 'card_done_decision',
  },
  /** Sets how the user verifies payments with the card. */
  setVerifyMethod: {
    lockKey: cardLockKey,
    path: ({ isFirst }) => (isFirst ? 'card/verify/method_no2fa' : 'card/verify/method'),
    body: ({ card, method }) => ({ card_id: card.card_id, method }),
    precondition: () => noPrecondition('sets a switch to the state that the user chose'),
    verificationAction: ({ isFirst }) => (isFirst ? undefined : 'visa_card_change_2fa_type'),
    read: done,
    find: ({ card, method }) =>
      payCardApi
        .queryCardVerifyMethod(card.card_id)
        .queryFn()
        .pipe(map((current) => (current.method === method ? true : undefined))),
    successText: 'word_saved',
  },
  /** Saves the address for the delivery of a physical card. */
  setAddress: {
    lockKey: cardLockKey,
    path: () => 'card/physical/logistic_upsert',
    body: ({ card, address }) => ({ card_id: card.card_id, ...address }),
    precondition: expectDeliveryUnchanged,
    needsScreenLock: () => true,
    read: toDelivery,
    find: ({ card, address }) =>
      findDelivery(card.card_id, (current) =>
        Object.entries(address).every(([name, value]) => current[name as keyof typeof address] === value),
      ),
    successText: 'card_done_address',
  },
  /** Orders the physical card to the saved address, or confirms its arrival. */
  changeDelivery: {
    lockKey: cardLockKey,
    path: () => 'card/physical/change_state',
    body: ({ card, action }) => ({ card_id: card.card_id, action }),
    precondition: (choice) =>
      choice.action === 'SUBMIT'
        ? expectDeliveryUnchanged(choice)
        : noPrecondition('confirms that the card has arrived'),
    needsScreenLock: ({ action }) => action === 'SUBMIT',
    isFinal: true,
    read: toDelivery,
    find: ({ card, action, displayed }) =>
      findDelivery(card.card_id, (current) =>
        action === 'RECEIVE' ? current.logistics_status === 'RECEIVED' : isSentTo(displayed, current),
      ),
    successText: 'card_done_delivery',
  },
  /** Redeems a benefit for points. */
  redeem: {
    lockKey: ({ equity_id }) => `card/benefit/${equity_id}`,
    path: () => 'card/equity/redeem',
    body: ({ equity_id }) => ({ equity_id }),
    precondition: ({ equity_id, displayed }) =>
      expectUnchanged({
        displayed: displayed.need_points,
        load: () =>
          loadLatest(payCardApi.getEquityList()).pipe(
            map((equities) => equities.find((current) => current.equity_id === equity_id)?.need_points),
          ),
        isStillAcceptable: (current, displayedPoints) => current <= displayedPoints,
      }),
    storesRequestId: true,
    read: toEquity,
    // Only a benefit without earlier redemptions can be redeemed, so any redemption is this one.
    find: ({ equity_id }) =>
      payCardApi
        .getEquityList()
        .queryFn()
        .pipe(
          map((equities) =>
            equities.find((current) => current.equity_id === equity_id && current.cur_exchange_times > 0),
          ),
        ),
    successText: 'card_done_redeem',
  },
  /** Saves the user's receipts for a payment, and a note on them. */
  setVoucher: {
    lockKey: ({ payment }) => `card/payment/${payment.id}`,
    path: () => 'v1/transaction/reim_voucher/save',
    body: ({ payment, remark, files }) => ({
      tx_id: payment.id,
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: remark,
      reimb_voucher_file: files,
    }),
    precondition: ({ payment, displayed }) =>
      expectUnchanged({
        displayed,
        load: () => loadLatest(payCardApi.getPayment(payment.issuer, payment.id)).pipe(map(voucherOf)),
      }),
    read: done,
    find: ({ payment, remark, files }) =>
      payCardApi
        .getPayment(payment.issuer, payment.id)
        .queryFn()
        .pipe(
          map((current) =>
            current.reimb_voucher_remark === remark &&
            current.reimb_voucher_file.map(({ file_key }) => file_key).join() ===
              files.map(({ file_key }) => file_key).join()
              ? true
              : undefined,
          ),
        ),
    successText: 'card_done_voucher',
  },
};
