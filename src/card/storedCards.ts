import { defer, filter, map, type Observable, takeUntil } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { copyFirst } from '@/network/store/copyFirst';
import { LocalStorage } from '@/network/store/LocalStorage';
import { userChange$ } from '@/network/user/userChange';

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

/** The overview opens with the cards as they were the last time. Nobody sees those of another user. */
export const storedFirst = <Answer>(list: StoredList, asking: Observable<Answer>): Observable<Answer> =>
  defer(() => {
    const { userId } = accountInfo.read();
    const owned = asking.pipe(
      // What arrives after they have gone would stay on the phone.
      takeUntil(userChange$),
      map((answer) => ({ userId, answer })),
    );
    return copyFirst(keyOf(list), owned).pipe(
      filter((copy) => copy.userId === userId),
      map(({ answer }) => answer),
    );
  });

/** Forgets what the phone knows of a user's cards. */
export const cleanPayCardMultiLocalStorage = (): void => {
  for (const list of lists) LocalStorage.removeItem(keyOf(list));
  LocalStorage.removeItem(PAY_CARD_VIP_ANIMATED_STATUS);
};
