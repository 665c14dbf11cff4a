import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { QuotationSocketMgr } from './QuotationSocketMgr';

let manager: QuotationSocketMgr | undefined;

const open = () => {
  const opened = new QuotationSocketMgr();
  opened.start();
  getTradeDependencyInstance().appState.subscribe((state) =>
    opened.onAppStateChanged(state === AppState.backToBackground),
  );
  return opened;
};

/** The single way to live prices. The first call opens its connection. */
export const getGlobalQuotationSocketMgr = (): QuotationSocketMgr => (manager ??= open());
