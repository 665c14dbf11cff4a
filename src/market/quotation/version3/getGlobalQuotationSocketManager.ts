import { QuotationSocketManager } from './QuotationSocketManager';

let manager: QuotationSocketManager | undefined;

/**
 * Returns the shared version 3 manager, which connects when the first channel uses it. Channels are opened through
 * `getGlobalQuotationSocketMgr`, which selects the version.
 */
export const getGlobalQuotationSocketManager = (): QuotationSocketManager =>
  (manager ??= new QuotationSocketManager());
