import { map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Limits } from './cardChoices';
import { type CardChanges, cardLockKey, done, loadLatest, pathFor } from './changeDescription';
import { issuers } from './issuers';
import { checkAutoTransfer, withDefaults } from './money/autoTransfer';
import { type CardKey, payCardApi } from './requests';
import {
  type AutoTransfer,
  type CardTransfer,
  type SpendingLimits,
  spotSourceId,
  toAutoTransfer,
  toCardTransfer,
} from './terms';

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

export const limitsOf = ({ TRANSACTION, DAY, MONTH }: SpendingLimits): Limits => ({
  TRANSACTION: TRANSACTION.amount_limit,
  DAY: DAY.amount_limit,
  MONTH: MONTH.amount_limit,
});

/** Changes of a card's limits, and transfers to and from the card. */
export const moneyChanges: Pick<CardChanges, 'setLimits' | 'moveIn' | 'moveOut' | 'setAutoTransfer'> = {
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
    parseResponse: done,
    findAfterLostResponse: ({ card, ...limits }) =>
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
    parseResponse: (response, { coin, amount }) => toCardTransfer({ coin, amount, ...response }),
    findAfterLostResponse: findTransfer('IN'),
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
    parseResponse: (response, { coin, amount }) => toCardTransfer({ coin, amount, ...response }),
    findAfterLostResponse: findTransfer('OUT'),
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
    parseResponse: toAutoTransfer,
    findAfterLostResponse: ({ card, ...setting }) =>
      payCardApi
        .getAutoUpsert(card)
        .queryFn()
        .pipe(map((current) => (areSettingsEqual(current, setting) ? current : undefined))),
    successText: 'word_saved',
  },
};
