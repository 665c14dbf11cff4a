import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { onLineSubject } from './platform/pageEvents';
import { QuotationSocketMgr } from './version2/QuotationSocketMgr';
import { getGlobalQuotationSocketManager } from './version3/getGlobalQuotationSocketManager';

let manager: QuotationSocketMgr | undefined;

const open = () => {
  const newManager = new QuotationSocketMgr();
  newManager.start();
  // Also pauses and resumes the version 3 manager.
  getTradeDependencyInstance().appState.subscribe((state) =>
    newManager.onAppStateChanged(state === AppState.backToBackground),
  );
  // Reconnect immediately when the network has changed: the old socket may be dead, and the next retry seconds away.
  onLineSubject.subscribe(() => {
    for (const connection of [newManager, getGlobalQuotationSocketManager()])
      if (connection.isInUse) connection.reconnect();
  });
  return newManager;
};

/**
 * Returns the shared socket manager for live prices. The first call opens the connection. Use this one for all channels: it
 * selects version 2 or 3 for each.
 */
export const getGlobalQuotationSocketMgr = (): QuotationSocketMgr => (manager ??= open());
