import { useEffect } from 'react';
import { merge, throttleTime } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { refreshWallet } from '@/onchain/refreshWallet';

/** A swap moves two balances and a transaction: they are read again together. */
const together = 500;

/** Keeps what is shown of the wallet true while the wallet is open. */
export const useWalletNews = () => {
  useEffect(() => {
    const news = merge(
      accountWebSocket.getDataObservable('trelm_balance'),
      accountWebSocket.getDataObservable('trelm_transaction'),
      missedUpdates$,
    );
    const listening = news
      .pipe(throttleTime(together, undefined, { leading: false, trailing: true }))
      .subscribe(() => void refreshWallet());
    return () => listening.unsubscribe();
  }, []);
};
