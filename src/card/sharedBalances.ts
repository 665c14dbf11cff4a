import { map } from 'rxjs';
import { type Data, requireList } from '@/network/answer/fields';
import { sendRequest } from './cardQueries';
import { toCardBalance } from './terms';

// Balances of shared cards, which a user has ordered for a family member or an employee.

/** Converts a shared balance. The server omits `balance` for cards without money. */
export const toSharedBalance = ({ card_id, balance }: Data) => {
  const free = balance ?? '0';
  return toCardBalance({ card_id, coin: 'USDT', free, assets: free, frozen: '0', points: 0 });
};

export const requestSharedBalances = (share_card_type: 'FAMILY' | 'CORPORATE') =>
  sendRequest('share_card/balance', { share_card_type }).pipe(
    map((response) => requireList(response).map(toSharedBalance)),
  );
