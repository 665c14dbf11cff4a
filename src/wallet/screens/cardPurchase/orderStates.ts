import type { PlainMessageId } from '@/base/texts/translate';
import type { CardOrder } from '@/wallet/cardPurchase/cardService';

interface State {
  /** For lists. */
  name: PlainMessageId;
  /** Title and text of the result page. */
  title: PlainMessageId;
  text: PlainMessageId;
  /** The payment is still being processed, so the result page keeps loading the status. */
  isOpen: boolean;
}

/** Texts for each status of a card purchase. */
export const orderStates: Record<CardOrder['status'], State> = {
  init: {
    name: 'quick_buy_crypto_state_pending',
    title: 'quick_buy_crypto_result_pending',
    text: 'quick_buy_crypto_result_pending_text',
    isOpen: true,
  },
  pending: {
    name: 'quick_buy_crypto_state_pending',
    title: 'quick_buy_crypto_result_pending',
    text: 'quick_buy_crypto_result_pending_text',
    isOpen: true,
  },
  success: {
    name: 'quick_buy_crypto_state_success',
    title: 'quick_buy_crypto_result_success',
    text: 'quick_buy_crypto_result_success_text',
    isOpen: false,
  },
  /** The payment has failed. */
  abnormal: {
    name: 'quick_buy_crypto_state_abnormal',
    title: 'quick_buy_crypto_result_abnormal',
    text: 'quick_buy_crypto_result_abnormal_text',
    isOpen: false,
  },
  /** The bank didn't respond. As after a failed payment, the user got no coins. */
  timeout: {
    name: 'quick_buy_crypto_state_timeout',
    title: 'quick_buy_crypto_result_unknown',
    text: 'quick_buy_crypto_result_abnormal_text',
    isOpen: false,
  },
  /** A status that this version of the app doesn't know. */
  unknown: {
    name: 'home_scan_decryData_unknown',
    title: 'home_scan_decryData_unknown',
    text: 'quick_buy_crypto_result_unknown_text',
    isOpen: false,
  },
};
