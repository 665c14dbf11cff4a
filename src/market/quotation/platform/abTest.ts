import { quotationDependency } from '@/market/quotation/quotationDependency';

export enum AB_TEST_TAG {
  /** On the web, reconnections wait longer each time. */
  ENABLE_WS_RECONNECT_INTERVAL = 'ENABLE_WS_RECONNECT_INTERVAL',
}

export const getABTestConfig = (): Record<string, boolean> | undefined =>
  quotationDependency.getABTestConfig?.();
