import type { Observable } from 'rxjs';
import { storedForUser } from '@/account/state/storedForUser';
import { LocalStorage } from '@/network/store/LocalStorage';

/** What the phone keeps of cards: no list knows more of a number than its last four digits. */
const lists = [
  'cards/VISA',
  'cards/MASTER',
  'balances/VISA',
  'balances/MASTER',
  'balances/FAMILY',
  'balances/CORPORATE',
  // Of the card that was last set.
  'pay_card_visa_quota_setting',
  'auto_transfer',
] as const;
type StoredList = (typeof lists)[number];

/** Whether the user is still to be shown what a VIP card earns. */
export const PAY_CARD_VIP_ANIMATED_STATUS = 'pay_card_animated_status';

const keyOf = (list: StoredList) => `KEY_PAY_CARD/${list}`;

/** The overview opens with the cards as they were the last time. */
export const storedFirst = <Answer>(list: StoredList, asking: Observable<Answer>): Observable<Answer> =>
  storedForUser(keyOf(list), asking);

/** Forgets what the phone knows of a user's cards. */
export const cleanPayCardMultiLocalStorage = (): void => {
  for (const list of lists) LocalStorage.removeItem(keyOf(list));
  LocalStorage.removeItem(PAY_CARD_VIP_ANIMATED_STATUS);
};
