import type { Observable } from 'rxjs';
import { storedThenFresh } from '@/account/state/storedThenFresh';
import { LocalStorage } from '@/base/store/LocalStorage';

/** Data about cards stored on the phone. It never contains more than the last four digits of a card number. */
const lists = [
  'cards/VISA',
  'cards/MASTER',
  'balances/VISA',
  'balances/MASTER',
  'balances/FAMILY',
  'balances/CORPORATE',
  'verify_pending_count',
  'master_verify_pending_count',
  // Each contains one card only, whose settings were loaded last.
  'pay_card_visa_quota_setting',
  'auto_transfer',
] as const;
type StoredList = (typeof lists)[number];

/** False after the user has seen the animation about a VIP card's earnings. */
export const PAY_CARD_VIP_ANIMATED_STATUS = 'pay_card_animated_status';

const keyOf = (list: StoredList) => `KEY_PAY_CARD/${list}`;

/** Emits the stored data first, so that the overview can show cards at once. */
export const emitStoredFirst = <Answer>(list: StoredList, request: Observable<Answer>): Observable<Answer> =>
  storedThenFresh(keyOf(list), request);

/** Deletes the stored data about cards. Called when the user changes. */
export const cleanPayCardMultiLocalStorage = (): void => {
  for (const list of lists) LocalStorage.removeItem(keyOf(list));
  LocalStorage.removeItem(PAY_CARD_VIP_ANIMATED_STATUS);
};
