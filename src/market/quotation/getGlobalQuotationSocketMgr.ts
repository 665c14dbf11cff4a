import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { onLineSubject } from './platform/pageEvents';
import { QuotationSocketMgr } from './version2/QuotationSocketMgr';
import { getGlobalQuotationSocketManager } from './version3/getGlobalQuotationSocketManager';

let manager: QuotationSocketMgr | undefined;

const open = () => {
  const opened = new QuotationSocketMgr();
  opened.start();
  getTradeDependencyInstance().appState.subscribe((state) =>
    opened.onAppStateChanged(state === AppState.backToBackground),
  );
  // A connection that has lost its network looks alive for a while; when it is back, the next try may be seconds away.
  onLineSubject.subscribe(() => {
    for (const connection of [opened, getGlobalQuotationSocketManager()])
      if (connection.isWanted) connection.reconnect();
  });
  return opened;
};

/** The single way to live prices. The first call opens its connection. */
export const getGlobalQuotationSocketMgr = (): QuotationSocketMgr => (manager ??= open());
