import { LocalStorage } from '@/network/store/LocalStorage';
import { userChange$ } from '@/network/user/userChange';

/** Where the phone keeps what a user had, for the next start. It goes with them, whether anything has read it or not. */
export const lastBalancesKey = 'KEY_LAST_BALANCES';
userChange$.subscribe(() => LocalStorage.removeItem(lastBalancesKey));
