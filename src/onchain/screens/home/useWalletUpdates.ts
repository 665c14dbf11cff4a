import { useEffect } from 'react';
import { merge, throttleTime } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { refreshWallet } from '@/onchain/refreshWallet';

/** Milliseconds to collect updates: a swap changes two balances and a transaction, which are reloaded together. */
const collectTime = 500;

/** Reloads balances and transactions after updates from the stream, while the wallet is open. */
export const useWalletUpdates = () => {
  useEffect(() => {
    const updates = merge(
      accountWebSocket.getDataObservable('trelm_balance'),
      accountWebSocket.getDataObservable('trelm_transaction'),
      missedUpdates$,
    );
    const subscription = updates
      .pipe(throttleTime(collectTime, undefined, { leading: false, trailing: true }))
      .subscribe(() => void refreshWallet());
    return () => subscription.unsubscribe();
  }, []);
};
