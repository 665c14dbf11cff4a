import { LocalStorage } from '@/base/store/LocalStorage';
import { userChange$ } from '@/network/user/userChange';

/** Storage key of the last balances. They are removed when the user changes, even if no page has read them. */
export const lastBalancesKey = 'KEY_LAST_BALANCES';
userChange$.subscribe(() => LocalStorage.removeItem(lastBalancesKey));
