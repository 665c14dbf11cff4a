import { catchError, map, of } from 'rxjs';
import { CancelledSince } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { findCreatedRecord } from '@/change/recovery/findCreatedRecord';
import { toEquity } from './benefitTerms';
import type { Voucher } from './cardChoices';
import { type CardChanges, cardLockKey, done, loadLatest, pathFor } from './changeDescription';
import { deliveryChanges } from './deliveryChanges';
import { issuers } from './issuers';
import { kinds } from './kinds';
import { moneyChanges } from './moneyChanges';
import type { CardPayment } from './paymentTerms';
import { payCardApi } from './requests';
import { type CardType, toApproval, toCard } from './terms';

const issuerOf = ({ card_type }: { card_type: CardType }) => kinds[card_type].issuer;

export const voucherOf = ({
  reimb_voucher_remark,
  reimb_voucher_file,
}: Pick<CardPayment, 'reimb_voucher_remark' | 'reimb_voucher_file'>): Voucher => ({
  remark: reimb_voucher_remark.trim(),
  files: reimb_voucher_file.map(({ file_key, file_name }) => ({ file_key, file_name })),
});

/** All changes that a user can make to a payment card, such as freezing it. `changeCard` sends them. */
export const cardChanges: CardChanges = {
  ...moneyChanges,
  ...deliveryChanges,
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
    parseResponse: (response, choice) => toCard(issuerOf(choice))(response),
    findAfterLostResponse: ({ card_type }, sent) =>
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
    parseResponse: (response, { card }) => toCard(card.issuer)(response),
    findAfterLostResponse: ({ card, status }) =>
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
  /** Approves or rejects a payment. */
  decide: {
    lockKey: ({ id }) => `card/approval/${id}`,
    path: ({ issuer }) => `${issuers[issuer].path}/verify/commit`,
    body: ({ id, status }) => ({ id, status }),
    precondition: () => noPrecondition('the first decision holds, and the server returns it'),
    needsScreenLock: ({ status }) => status === 'PASS',
    hasPermanentResult: true,
    // Without a status, the response confirms this decision.
    parseResponse: (response, { status }) => toApproval({ status, ...response }),
    findAfterLostResponse: ({ issuer, id }) =>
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
    parseResponse: done,
    findAfterLostResponse: ({ card, method }) =>
      payCardApi
        .queryCardVerifyMethod(card.card_id)
        .queryFn()
        .pipe(map((current) => (current.method === method ? true : undefined))),
    successText: 'word_saved',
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
    parseResponse: toEquity,
    // Only a benefit without earlier redemptions can be redeemed, so any redemption is this one.
    findAfterLostResponse: ({ equity_id }) =>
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
    parseResponse: done,
    findAfterLostResponse: ({ payment, remark, files }) =>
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
