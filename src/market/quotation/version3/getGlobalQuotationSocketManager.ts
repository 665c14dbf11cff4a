import { QuotationSocketManager } from './QuotationSocketManager';

let manager: QuotationSocketManager | undefined;

/** Returns the shared version 3 manager. It connects when the first channel uses it. */
export const getGlobalQuotationSocketManager = (): QuotationSocketManager =>
  (manager ??= new QuotationSocketManager());
