import { QuotationSocketManager } from './QuotationSocketManager';

let manager: QuotationSocketManager | undefined;

/** The single version-3 manager. It connects when the first channel moves to it. */
export const getGlobalQuotationSocketManager = (): QuotationSocketManager =>
  (manager ??= new QuotationSocketManager());
