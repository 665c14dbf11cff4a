import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { onLineSubject } from './platform/pageEvents';
import { QuotationSocketMgr } from './version2/QuotationSocketMgr';
import { getGlobalQuotationSocketManager as getVersion3Manager } from './version3/getGlobalQuotationSocketManager';

// The server has two versions of the protocol for live prices, each with its own connection and manager.
let version2Manager: QuotationSocketMgr | undefined;

const open = () => {
  const newManager = new QuotationSocketMgr();
  newManager.start();
  // `onAppStateChanged` of version 2 also calls that of version 3.
  getTradeDependencyInstance().appState.subscribe((state) =>
    newManager.onAppStateChanged(state === AppState.backToBackground),
  );
  // Reconnect immediately when the network has changed: the old socket may be dead, and the next retry seconds away.
  onLineSubject.subscribe(() => {
    for (const connection of [newManager, getVersion3Manager()])
      if (connection.isInUse) connection.reconnect();
  });
  return newManager;
};

/**
 * Returns the shared version 2 manager. The first call opens its connection. Use it for all channels: for those that have moved to
 * version 3, it returns the channels of that manager.
 */
export const getGlobalQuotationSocketMgr = (): QuotationSocketMgr => (version2Manager ??= open());
